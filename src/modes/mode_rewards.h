// The rewards and prices of the arena, the daily stage ranking, the towers and the world boss.
#pragma once

#include "runtime/reward_table.h"

// ---- Arena
inline constexpr std::array<RewardTable, 4> ArenaReward{RewardTable{"ArenaReward1"}, RewardTable{"ArenaReward2"},
                                                        RewardTable{"ArenaReward3"},
                                                        // The arena's rewards by grade. Each list has the tiers 1 to 8.
                                                        RewardTable{"ArenaReward4"}};
inline constexpr PriceList ArenaRefreshCost{"ArenaRefreshCost"};        // price of the day's next opponent, in diamonds
inline constexpr RewardTable DailyMapRankReward{"DailyMapRankReward"};  // rewards of the daily stage ranking, by rank

// The tier of a rank. The tiers are rank 1; 2 and 3; 4 to 10; and then the first 10, 30, 50, 70 and 100 % of all
// players.
constexpr int arenaTier(int64_t rank, int64_t players) {
    if (rank <= 1) return 1;
    if (rank <= 3) return 2;
    if (rank <= 10) return 3;
    int tier = 4;
    for (int percent : {10, 30, 50, 70}) {
        if (rank * 100 <= players * percent) return tier;
        ++tier;
    }
    return tier;
}

// ---- The town's arena
inline constexpr RewardTable PVPTable_Reward{"PVPTable_Reward"};  // rewards by the player's best rank ever
// The rewards that the town's arena pays each day, by rank.
inline constexpr RewardTable PVPTable_Day_Reward{"PVPTable_Day_Reward"};
inline constexpr RewardTable PVPTable_Score_Reward{"PVPTable_Score_Reward"};  // rewards by the day's score

// The text with the arena's rules. Its values are the player's best rank, the first and last rank of the current band,
// and that band's daily rewards: arena coins, gold coins, diamonds. In the list of rewards these are the entries 1, 3
// and 2.
constexpr const char* StrPVP =
    "历史最高排名：%d\n当前排名段：%d至%d\n每日5点按排名发放奖励：\n荣誉币 %d\n金币 %d\n钻石 "
    "%d\n\n历史最高排名每次提升，另有钻石和金币奖励。";

// ---- Challenge tower
constexpr int TOWER_TOP_FLOOR = 99;
constexpr int64_t COOL_TOWER_BEST =
    10207;  // the timed event with the player's highest floor of all seasons in the challenge tower
// The floor at which a player starts a season: after the first third of the player's best. The attempts of a season
// wouldn't be enough for all floors.
constexpr int64_t towerSeasonStart(int64_t bestFloor) { return bestFloor / 3; }

// ---- World boss
// The boss's hit points are the same at every level. Its other stats and the rewards for damage rise with its level.
constexpr int64_t WorldBossHPTab = 150000000, WorldBossRewardMultipleTab = 1;
inline constexpr RewardTable WorldBossRankTab{"WorldBossRankTab"};  // rewards by rank in the damage ranking
inline constexpr RewardTable WorldBossDamageRewardTab{"WorldBossDamageRewardTab"};
inline constexpr RewardTable WorldBossSignSevenDayRewardTab{"WorldBossSignSevenDayRewardTab"};
// Rewards by the number of fights that the player has had today.
inline constexpr RewardTable WorldBossSignDailyRewardTab{"WorldBossSignDailyRewardTab"};

// The levels at which the world boss's data changes. `worldBossStep` turns a level into its step, 1 to 13.
constexpr std::array<int, 13> WORLD_BOSS_LEVELS{30, 40, 50, 55, 60, 65, 70, 73, 76, 79, 81, 83, 85};
constexpr int worldBossStep(int64_t level) {
    int step = 1;
    while (step < 13 && WORLD_BOSS_LEVELS[size_t(step)] <= level) ++step;
    return step;
}

// The factor of the rewards for damage to the world boss. It grows with the number of bosses that were beaten today,
// and with their level.
struct WorldBossKillBonus {
    int step;  // the factors apply from this step of the boss's level on (see `worldBossStep`)
    std::array<std::pair<int, double>, 4> byKills;
};
constexpr std::array<WorldBossKillBonus, 4> WorldBossDamageRewardMultipleTab{{
    {1, {{{1, 1.1}, {3, 1.2}, {5, 1.3}, {10, 1.5}}}},
    {5, {{{1, 1.2}, {3, 1.3}, {5, 1.45}, {10, 1.65}}}},
    {9, {{{1, 1.3}, {3, 1.45}, {5, 1.6}, {10, 1.8}}}},
    {12, {{{1, 1.4}, {3, 1.6}, {5, 1.8}, {10, 2}}}},
}};

// The current goal for the number of world bosses that all players beat in a day, and the factor of the rewards for
// damage. The factor counts even before the goal is reached. The last goal stays after it is reached.
struct BossKillGoal {
    int kills = 99;
    double factor = 1;
    bool operator==(const BossKillGoal&) const = default;
};
constexpr BossKillGoal bossKillGoal(int64_t level, int64_t kills) {
    BossKillGoal goal;
    for (const WorldBossKillBonus& row : WorldBossDamageRewardMultipleTab) {
        if (row.step > worldBossStep(level)) break;
        for (auto [needed, factor] : row.byKills) {
            goal = {needed, factor};
            if (needed > kills) break;
        }
    }
    return goal;
}
