// A hero who has joined the player steps forward.
#pragma once

#include "engine/node.h"
#include "runtime/declared.h"

// After a purchase in the hero shop: one whom the player didn't have gets his reveal. Then his details open; `list` and
// `index` say which list they leaf through and where he stands in it.
void showCardGetInRecruitShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index, std::function<void()> done = {});
// As the only reward of a draw or claim: always with the reveal, and a badge that tells whether he is new.
void showCardGetInHonorShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index, std::function<void()> done = {});

// Celebrates a new hero over the whole screen, and lists the fates that he fulfils. `fragments` is set for one whom the player
// had, and who became fragments.
void ShowGettingNewCard(int64_t dataId, int64_t fragments = 0);

// The strength of the best line-up from which the screens of older heroes count the next rise.
struct StrengthRise {
    std::optional<int64_t> oldNum;
};
inline Declared<StrengthRise> gui28Data;
