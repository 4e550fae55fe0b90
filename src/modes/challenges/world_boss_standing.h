// The state of the fight against the world boss, as the boss's screens use it: the remaining hit points, and each
// player's damage.
#pragma once

#include "host/value.h"
#include "modes/challenges/world_boss_rules.h"
#include "runtime/declared.h"

struct BossFighter {
    int64_t playerId = 0, damage = 0, fightStrenth = 0, playerLv = 0, avatarIndex = 0;
    std::string playerName;
};

struct WorldBossStanding {
    int64_t worldBossOpenFlag = 0;
    int64_t worldBossEnemyIndex = 1;  // number of the boss today, counted from 1
    int64_t WorldBossLv = 0, WorldBossHP = 0;
    std::vector<BossFighter> worldBossPlayerData;  // players sorted by damage, the highest first
    BossFighter selfData;
    int64_t selfRank = 0;   // the player's rank; 0 before the first damage
    int64_t allDamage = 0;  // total damage on the first page; later pages don't change the shares

    int64_t _begin = 1, _end = BOSS_RANKS_A_PAGE;  // the first and last rank in the latest request
    bool unionRefreshing = false;                  // true while the request for ranks runs

    void take(const Value& news);
    void addPage(const Value& fighters);  // adds the players of a page, and replaces those that are already known
    void turnPages(int64_t pages);

    double shareOf(int64_t damage) const { return allDamage ? double(damage) / double(allDamage) : 0; }
    std::string damageAndShare(int64_t damage) const;  // damage and its share of the total, such as "52000(3%)"
};
inline Declared<WorldBossStanding> SMGui0515Table;

// ---- Rewards for the world boss that the player can claim now

// These are true if a single reward can be claimed: a tier for `damage`, a day of the sign-in, a goal for today's
// fights.
bool damageTierIsDue(int tier, int64_t damage);
bool signDayIsDue(int day);
bool fightGoalIsDue(int goal);
// These are true if any reward can be claimed behind the buttons 伤害奖励 and 签到 of the boss's screen.
bool damageRewardIsDue();
bool bossSignRewardIsDue();
// True if red points outside the boss's screen lead to it, because a reward there ends if the player doesn't claim it.
bool bossRewardWaits();
