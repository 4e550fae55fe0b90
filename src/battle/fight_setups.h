// The combat data of the fights whose enemies stand in the static tables.
#pragma once

#include <span>

#include "battle/rules/combat_data.h"

// Monsters by slot, 0 for an empty one. The last slot that holds `boss` becomes the boss.
void setEnemies(CombatData& data, std::span<const int> monsters, int boss = 0, int level = 1);

CombatData trialCombatData(int instanceID);  // the mirror's row names no enemies: its caller sets them
CombatData towerCombatData(int floor);
CombatData worldBossCombatData(int level);
CombatData campaignCombatData(int64_t mission, const Value& readyGo);  // with the server's answer that allows it
