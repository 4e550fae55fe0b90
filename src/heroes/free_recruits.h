// Players can recruit two of the heroes below for free. The guide promises them at `STEP_RECRUIT`, so they aren't free
// before that.
#pragma once

#include "profile/basic_record.h"
#include "profile/cooldown_record.h"
#include "profile/event_flags.h"
#include "quests/guide/guide_steps.h"
#include "runtime/repository.h"

// The rows of the Shop table with the heroes whom players can recruit for free.
constexpr std::array<int, 6> FREE_RECRUIT_ROWS{101001, 108072, 108073, 108084, 108085, 108094};

// The timed events that mark each free hero as taken, in the order in which they are used.
constexpr std::array<int64_t, 2> FREE_RECRUITS{COOL_FREE_CARD1, COOL_FREE_CARD2};
inline bool recruitsAreFree(const BasicRecord& player) { return player.RookieStep >= STEP_RECRUIT; }
inline bool isRecruitedFree(int64_t hero) {
    return std::ranges::any_of(FREE_RECRUIT_ROWS, [=](int row) { return Repository.Shop[row]->GoodsID == hero; });
}
