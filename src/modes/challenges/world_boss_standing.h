// How the fight against the world boss stands, as his screens show it: what is left of him, and who has done how much.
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
    int64_t worldBossEnemyIndex = 1;  // he is the day's n-th boss
    int64_t WorldBossLv = 0, WorldBossHP = 0;
    std::vector<BossFighter> worldBossPlayerData;  // by damage, the most first
    BossFighter selfData;
    int64_t selfRank = 0;   // 0 before his first damage
    int64_t allDamage = 0;  // of the first page; later ones don't change the shares

    int64_t _begin = 1, _end = BOSS_RANKS_A_PAGE;  // the ranks that were asked for last
    bool unionRefreshing = false;                  // and have not come yet

    void take(const Value& news);
    void addPage(const Value& fighters);  // by player id; each replaces what was known of him
    void turnPages(int64_t pages);

    double shareOf(int64_t damage) const { return allDamage ? double(damage) / double(allDamage) : 0; }
    std::string damageAndShare(int64_t damage) const;  // "52000(3%)"
};
inline Declared<WorldBossStanding> SMGui0515Table;
