// A hero who has joined the player steps forward.
#pragma once

#include "engine/node.h"

// After a purchase in the hero shop: one whom the player didn't have gets his reveal. Then his details open; `list` and
// `index` say which list they leaf through and where he stands in it.
void showCardGetInRecruitShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index,
                              std::function<void()> done = {});
// As the only reward of a draw or claim: always with the reveal, and a badge that tells whether he is new.
void showCardGetInHonorShop(const NodePtr& parent, bool isNew, int64_t uuid, int list, int index,
                            std::function<void()> done = {});

// Celebrates a new hero over the whole screen, and names the fates that he fulfils. `fragments` is set for one whom the
// player had, and who became fragments. With `skip` there is a button that closes him and calls that instead.
void ShowGettingNewCard(int64_t dataId, int64_t fragments = 0, std::function<void()> closed = {},
                        std::function<void()> skip = {});
std::string useOfCopies();  // what a hero is good for whom the player has already
// One new hero after the other. `then` follows the last, or the button that skips those who are left.
void celebrateInTurn(std::vector<int64_t> heroes, const std::function<void()>& then);
