// Creates the combat data of fights whose enemies are in the static tables.
#pragma once

#include <span>

#include "battle/rules/combat_data.h"

// Sets the monsters by slot, 0 for an empty one. If `boss` is given, the last slot with that monster becomes the boss.
void setEnemies(CombatData& data, std::span<const int> monsters, int boss = 0, int level = 1);

CombatData trialCombatData(int instanceID);  // the table has no enemies for the mirror trial, so the caller sets them
CombatData towerCombatData(int floor);
CombatData worldBossCombatData(int level);
// `readyGo` is the server's answer that allows the fight.
CombatData campaignCombatData(int64_t mission, const Value& readyGo);
