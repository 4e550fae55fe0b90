// The data about the world boss that a fight needs.
#pragma once

#include "modes/mode_rewards.h"
#include "runtime/declared.h"

struct WorldBossData {
    int64_t WorldBossHP = WorldBossHPTab;  // the boss's remaining hit points, as the server last sent them
};
inline Declared<WorldBossData> worldBossData;

inline int64_t getWorldBossHp() { return worldBossData->WorldBossHP; }
