// The figures of the country war that client and server share: counts, tasks, offices and the shop.
#pragma once

#include "runtime/reward_table.h"

constexpr int64_t WAR_MOST_COUNTS = 10;                               // of attacks, defences and develops
constexpr int64_t WAR_ATTACK_SECONDS = 1800, WAR_DIG_SECONDS = 3600;  // in which one comes back
constexpr int64_t WAR_COUNTS_PRICE = 100;                             // diamonds, for two
constexpr int64_t WAR_LONGEST_LOCK = 1800;                            // from so much on, a develop has to wait
constexpr int64_t WAR_DIG_MONEY = 100;

// Refusals beside -1 and -2, whose meaning differs by operation.
constexpr int64_t WAR_CITY_PROTECTED = -3, WAR_CITY_IS_HOME = -4;

inline const RewardTable CountryWarRankReward{"CountryWarRankReward"};

struct WarTask {
    const char *content1, *content2;  // before and behind the target
    std::array<int64_t, 4> targets;   // of its stages
};
// clang-format off
inline constexpr std::array<WarTask, 4> WAR_TASKS{{
    {"国家占领城池最大数达到", "个", {1, 5, 10, 16}},  // of the 19 that aren't the homes of the two other camps
    {"击杀敌国玩家人数达到",   "个", {10, 50, 100, 200}},
    {"累积开发次数达到",       "次", {100, 500, 1000, 2000}},
    {"国家整点占城累计达到",   "次", {1000, 5000, 10000, 20000}},
}};
// clang-format on
constexpr int64_t WAR_TASK_STAGES = 4;
constexpr int64_t warTaskMoney(int64_t stage) { return 10000 * stage; }

// The highest office that this merit earns.
int officeOfMerit(int64_t merit);
// Whoever meets an attacker holds an office somewhat below his: one for a beginner, six for the highest, where each
// counts for less. So the attacker keeps winning about seven fights in ten.
int officeOfDefender(int attackers);

// The office shop's row of `Shop`; offers count from 1.
constexpr int64_t warShopRow(int64_t offer) { return 700001 + 1000 * offer; }
