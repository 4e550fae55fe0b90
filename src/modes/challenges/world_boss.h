// What a fight needs to know of the world boss.
#pragma once

#include "modes/mode_rewards.h"
#include "runtime/declared.h"

struct WorldBossData {
    int64_t WorldBossHP = WorldBossHPTab;  // what the server last said was left of him
};
inline Declared<WorldBossData> worldBossData;

inline int64_t getWorldBossHp() { return worldBossData->WorldBossHP; }
