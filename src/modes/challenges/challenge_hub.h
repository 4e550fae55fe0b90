// The tabs of the challenge hub, which leads to the arena, the trials and the tower. Also the data that a fight leaves
// for the hub.
#pragma once

#include "host/value.h"
#include "runtime/declared.h"

enum HubTab { HUB_ANY, HUB_ARENA, HUB_TRIALS, HUB_TOWER };

// True if a tab gets a red point: its feature is open, and the player hasn't visited the tab since 05:00, or a reward
// waits there that ends if the player doesn't claim it.
bool hubTabHasPoint(HubTab tab);
void markHubTabVisited(HubTab tab);

// The latest data about the world boss from the server.
struct WorldBossNews {
    Value extData;  // the server's data about the boss, from which the other members are read
    Value worldBossOpenFlag;
    bool serverDump = false;  // true if the server has no boss
    int64_t worldBossEnemyIndex = 0;
    Value worldBossEnemyData;
};
inline Declared<WorldBossNews> SMGui05Data;
void keepWorldBoss(const Value& news);

// The result of a fight, which the challenge hub reads when the player returns.
struct ChallengeResult {
    Value otherData;  // after a fight against the world boss: whether the boss can be fought, and the next boss or -1
    // If true, the hub opens the world boss's screen with `otherData`, without asking the server, and then resets this.
    bool CallBack = false;
};
inline Declared<ChallengeResult> SMGui15Table;
