// The screen on which trials, tower, arena and world boss are fought.
#pragma once

#include "battle/rules/combat_data.h"
#include "modes/mission_types.h"

// Ends the running fight and switches to this one, which the server must have allowed. The screen reports its end,
// shows the result and leads back to the hub's tab of `mode`.
void BattleInfoLayer_init(int64_t mission, MissionType mode, CombatData data, int combatType);
