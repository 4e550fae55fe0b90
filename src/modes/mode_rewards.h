// Rewards and prices of the arena, the daily stage ranking and the world boss.
#pragma once

#include "runtime/reward_table.h"

// ---- Arena
inline constexpr std::array<RewardTable, 4> ArenaReward{RewardTable{"ArenaReward1"}, RewardTable{"ArenaReward2"},
                                                        RewardTable{"ArenaReward3"},
                                                        RewardTable{"ArenaReward4"}};  // by grade, then tier 1 to 8
inline constexpr PriceList ArenaRefreshCost{"ArenaRefreshCost"};        // diamonds for the day's next opponent
inline constexpr RewardTable DailyMapRankReward{"DailyMapRankReward"};  // forRank()

// The tier of a rank among so many players: 1; 2 and 3; 4 to 10; then the first 10, 30, 50, 70 and 100 %.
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

// ---- The older arena, by rank
inline constexpr RewardTable PVPTable_Reward{"PVPTable_Reward"};              // for the best rank ever, in order
inline constexpr RewardTable PVPTable_Day_Reward{"PVPTable_Day_Reward"};      // forRank()
inline constexpr RewardTable PVPTable_Score_Reward{"PVPTable_Score_Reward"};  // by the day's score

// Its rules: the best rank, first and last rank of the present band, and what that band pays a day: element 1, 3, 2.
constexpr const char* StrPVP =
    "历史最高排名：%d\n当前排名段：%d至%d\n每日5点按排名发放奖励：\n荣誉币 %d\n金币 %d\n钻石 "
    "%d\n\n历史最高排名每次提升，另有钻石和金币奖励。";

// ---- Challenge tower
constexpr int TOWER_TOP_FLOOR = 99;
constexpr int64_t COOL_TOWER_BEST =
    10207;  // holds the highest floor of all seasons; `TowerHistory` is the endless tower's
// A season's tries don't carry anybody from the first floor to the top, so each begins behind the first third of his
// best.
constexpr int64_t towerSeasonStart(int64_t bestFloor) { return bestFloor / 3; }

// ---- World boss
// The same at every level: that raises his other stats and the rewards for damage.
constexpr int64_t WorldBossHPTab = 150000000, WorldBossRewardMultipleTab = 1;
inline constexpr RewardTable WorldBossRankTab{"WorldBossRankTab"};  // forRank()
inline constexpr RewardTable WorldBossDamageRewardTab{"WorldBossDamageRewardTab"};
inline constexpr RewardTable WorldBossSignSevenDayRewardTab{"WorldBossSignSevenDayRewardTab"};
inline constexpr RewardTable WorldBossSignDailyRewardTab{"WorldBossSignDailyRewardTab"};  // by the day's fights

// The boss's data levels, and which of them a level is: 1 to 13.
constexpr std::array<int, 13> WORLD_BOSS_LEVELS{30, 40, 50, 55, 60, 65, 70, 73, 76, 79, 81, 83, 85};
constexpr int worldBossStep(int64_t level) {
    int step = 1;
    while (step < 13 && WORLD_BOSS_LEVELS[size_t(step)] <= level) ++step;
    return step;
}

// Damage rewards grow with the bosses that fell today, and with their level.
struct WorldBossKillBonus {
    int step;  // from this step on
    std::array<std::pair<int, double>, 4> byKills;
};
constexpr std::array<WorldBossKillBonus, 4> WorldBossDamageRewardMultipleTab{{
    {1, {{{1, 1.1}, {3, 1.2}, {5, 1.3}, {10, 1.5}}}},
    {5, {{{1, 1.2}, {3, 1.3}, {5, 1.45}, {10, 1.65}}}},
    {9, {{{1, 1.3}, {3, 1.45}, {5, 1.6}, {10, 1.8}}}},
    {12, {{{1, 1.4}, {3, 1.6}, {5, 1.8}, {10, 2}}}},
}};

// The kills that raise them next, and the factor that holds until then; after the last goal that one.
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
