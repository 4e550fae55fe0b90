// The hours, attempts and prices of the world boss, for client and server.
#pragma once

#include "items/goods_record.h"
#include "runtime/game_clock.h"
#include "runtime/reward_table.h"

constexpr int64_t BOSS_FIGHTS_A_DAY = 15, BOSS_RANKS_A_PAGE = 50;
constexpr int64_t BOSS_ENTRY_STONE = 530023;
constexpr int64_t BOSS_COMES = 12, BOSS_LEAVES = 22;
constexpr char BOSS_HOURS_TEXT[] = "未开放，开放时间为每日12点到22点";

// The day's fights against the boss, and the player's damage in them: the flags of COOL_WORLD_BOSS.
enum BossFightFlag { BOSS_FIGHTS, BOSS_DAMAGE };

// The state of the boss, which is the first value of the server's data.
enum BossOpenFlag { BOSS_AWAITS_LEVEL = 1, BOSS_OPEN };

// Returns the number of the boss's day, which changes when a new boss comes.
constexpr int64_t bossDay(int64_t time) { return (time + (8 - BOSS_COMES) * 3600) / ONE_DAY_SEC; }
constexpr bool bossCanBeFought(int64_t hour) { return hour >= BOSS_COMES && hour < BOSS_LEAVES; }
// True while the boss's screen is open. The ranking and the rewards for damage remain until the game day ends.
constexpr bool bossCanBeVisited(int64_t hour) { return hour < 5 || hour >= BOSS_COMES; }

// Returns what a fight uses up: an entry stone, or its shards if the player has no stone but enough shards for one.
inline Reward bossEntry(int64_t stones, int64_t shards) {
    if (stones == 0 && shards >= SHARDS_OF_A_STONE) return {STONE_SHARD, SHARDS_OF_A_STONE};
    return {BOSS_ENTRY_STONE, 1};
}

// The price of an entry stone in diamonds.
constexpr int64_t bossStonePrice(int64_t boughtToday) {
    constexpr std::array<int64_t, 11> PRICES{100, 200, 400, 400, 600, 600, 800, 800, 1000, 1000, 1500};
    return PRICES[size_t(std::clamp<int64_t>(boughtToday, 0, PRICES.size() - 1))];
}

// The row of the boss's tables and pictures for a level. There are thirteen rows.
constexpr int64_t getWorldBossDataLv(int64_t level) { return std::clamp<int64_t>(level, 1, 13); }
