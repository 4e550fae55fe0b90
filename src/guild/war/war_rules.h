// The numbers of the country war, for client and server: how often players can attack, and its tasks, offices and shop.
#pragma once

#include "runtime/reward_table.h"

constexpr int64_t WAR_MOST_COUNTS = 10;  // the most attacks, defences and developments that a player can have
// Seconds until an attack or a development regenerates.
constexpr int64_t WAR_ATTACK_SECONDS = 1800, WAR_DIG_SECONDS = 3600;
constexpr int64_t WAR_COUNTS_PRICE = 100;  // price of two more attacks, defences or developments, in diamonds
// The player can't develop cities while the waiting time is longer than these seconds.
constexpr int64_t WAR_LONGEST_LOCK = 1800;
constexpr int64_t WAR_DIG_MONEY = 100;

// Result codes of refusals. The meaning of -1 and -2 depends on the operation.
constexpr int64_t WAR_IS_OVER = -2, WAR_WRONG_CITY = -2, WAR_NO_ATTACKS = -1, WAR_SIEGE_PROTECTED = -1,
                  WAR_CITY_PROTECTED = -3, WAR_CITY_IS_HOME = -4;

inline const RewardTable CountryWarRankReward{"CountryWarRankReward"};

struct WarTask {
    const char *content1, *content2;  // the task's text before and after the number that the player must reach
    std::array<int64_t, 4> targets;   // the number that the player must reach for each stage of the task
};
// clang-format off
inline constexpr std::array<WarTask, 4> WAR_TASKS{{
    {"国家占领城池最大数达到", "个", {1, 5, 10, 16}},  // there are 19 cities besides the homes of the two other camps
    {"击杀敌国玩家人数达到",   "个", {10, 50, 100, 200}},
    {"累积开发次数达到",       "次", {100, 500, 1000, 2000}},
    {"国家整点占城累计达到",   "次", {1000, 5000, 10000, 20000}},
}};
// clang-format on
constexpr int64_t WAR_TASK_STAGES = 4;
constexpr int64_t warTaskMoney(int64_t stage) { return 10000 * stage; }

// Returns the highest office for an amount of merit.
int officeOfMerit(int64_t merit);
// Returns the office of a simulated defender. It is somewhat below the attacker's: by one office for beginners, by six
// at the top, where each office makes less of a difference. Attackers then win about seven of ten fights.
int officeOfDefender(int attackers);

// Returns the row of `Shop` for an offer of the office shop. Offers count from 1.
constexpr int64_t warShopRow(int64_t offer) { return 700001 + 1000 * offer; }
