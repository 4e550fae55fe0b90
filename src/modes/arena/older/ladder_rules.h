// The prices of the town's arena, and the form of entries in rankings, for client and server.
#pragma once

#include "modes/mode_rewards.h"

constexpr int64_t TOP_TEN = 10, MOST_TRY_PURCHASES = 10, WORSHIP_MONEY = 20;
constexpr int64_t RIVAL_CHANGED = 1;  // the result code if the opponent's or the player's rank has changed meanwhile

// Prices in diamonds for other opponents, for ending the cooldown and for more fights. They rise with the number of
// purchases on the same day.
constexpr int64_t rivalsChangePrice(int64_t bought) { return bought ? int64_t(1) << std::min<int64_t>(bought, 40) : 0; }
constexpr int64_t cooldownClearPrice(int64_t bought) { return int64_t(10) << std::min<int64_t>(bought / 2, 40); }
constexpr int64_t newTriesPrice(int64_t bought) {
    return std::array<int64_t, 5>{50, 100, 200, 300, 500}[size_t(std::min<int64_t>(bought, 4))];
}

// Returns how many of the rewards for a best rank a player has reached. Each row of `PVPTable_Reward` is one reward.
inline int64_t segmentsReached(int64_t bestRank) {
    return std::ranges::count_if(PVPTable_Reward, [&](auto& tier) { return bestRank > 0 && bestRank <= tier.needs(); });
}

// Positions of values in a player's summary, in an entry of the arena's ranking, and in a row of the other rankings.
enum : int {
    SUMMARY_ID = 1,
    SUMMARY_NAME,
    SUMMARY_FACE,
    SUMMARY_VIP,
    SUMMARY_WORSHIPS,
    SUMMARY_LEVEL = 7,
    SUMMARY_STRENGTH,
    SUMMARY_UNION = 10
};
enum : int { ENTRY_SUMMARY = 1, ENTRY_ARMY, ENTRY_HEROES };
enum : int { RANKED_LEVEL = 4, RANKED_DETAIL, RANKED_VALUE, RANKED_RESULT, RANKED_HEROES = 9 };
