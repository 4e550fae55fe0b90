// The screen for fights in trials, the challenge tower, the arena, and against the world boss.
#pragma once

#include "battle/rules/combat_data.h"
#include "modes/mission_types.h"

// Ends the running fight and opens a new one, which the server must have allowed. At the end the screen sends the
// result, shows it, and leads back to the tab of `mode` in the challenge hub.
void BattleInfoLayer_init(int64_t mission, MissionType mode, CombatData data, int combatType);
