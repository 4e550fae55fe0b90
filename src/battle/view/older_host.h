// The screen on which the older modes, replays and friendly fights are fought.
#pragma once

#include "battle/combat_data.h"
#include "modes/mission_types.h"

// Ends the running fight and switches to this one.
void gui03_init(int64_t mission, MissionType mode, CombatData data, int combatType);
