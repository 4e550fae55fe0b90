// What the challenge hub remembers, and what it is told by those who lead the player back to it.
#pragma once

#include "host/value.h"
#include "runtime/declared.h"

enum HubTab { HUB_ANY, HUB_ARENA, HUB_TRIALS, HUB_TOWER };
inline HubTab G_InstanceType = HUB_ANY;  // the tab with which it opens

// A tab has a red point while its feature is open and it hasn't been visited since 05:00.
bool hubTabIsNew(HubTab tab);
void markHubTabVisited(HubTab tab);

// The world boss as the server last described him.
struct WorldBossNews {
    Value extData;  // the whole list that the other members are read from
    Value worldBossOpenFlag;
    bool serverDump = false;  // the server could name no boss
    int64_t worldBossEnemyIndex = 0;
    Value worldBossEnemyData;
};
inline Declared<WorldBossNews> SMGui05Data;
void keepWorldBoss(const Value& news);

// What the result of a challenge leaves behind for the way back.
struct ChallengeResult {
    Value otherData;        // after a world boss: whether he is open, and the next one or -1
    bool CallBack = false;  // the hub is to open his screen with that, without asking the server; it then clears this
};
inline Declared<ChallengeResult> SMGui15Table;
