/*
 * Tests the player's record: the return is due only before the first revival and while the army
 * hasn't fallen back.
 */
#include "quests/guide/guide_state.h"

#include "quests/guide/guide_tasks.h"

bool cityReturnIsDue() {
    constexpr int64_t RUN_HALTS = 100091;
    const BasicRecord& player = GetBasicInfo().unit;
    return player.RookieStep == STEP_CITY_RETURN && player.HistoryMaxMap >= RUN_HALTS && player.ReviveCount == 0 &&
           !runHasFallenBack();
}
