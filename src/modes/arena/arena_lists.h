// The windows of the arena and of the daily stage ranking: rankings, rewards, records and rules. They share one layout.
#pragma once

#include "host/value.h"

enum ArenaPanel {
    ARENA_DAILY_RANKING = 1,
    ARENA_WORLD_RANKING,
    ARENA_REWARD_TIERS,
    ARENA_DAILY_RULES,
    ARENA_RECORDS,
    ARENA_RULES
};

// Opens the window with a ranking or with the arena's rewards: `mode` is one of the first three panels. `rows` comes
// from the server.
void showRewardLayer(ArenaPanel mode, const Value& rows = {});
inline void SMGui0502_07() { showRewardLayer(ARENA_REWARD_TIERS); }
void showJJCRecord(const Value& records);
void showJJCRuleLayer(ArenaPanel rules);
