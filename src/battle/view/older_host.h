// The screen on which the older modes, replays and friendly fights are fought.
#pragma once

#include "battle/rules/combat_data.h"
#include "modes/mission_types.h"

// Ends the running fight and switches to this one. The screen reports its end, shows the result and leads back to the
// screen of `mode`. A replay brings its record in `data.extData_`.
void gui03_init(int64_t mission, MissionType mode, CombatData data, int combatType);

// True once for each player, in the stage that introduces the dragon soul.
bool checkEnsignGuider();
// These two hold the running fight until they are dismissed.
void showEnsignGuider();
void displayBossInfomation(int boss, std::function<void()> closed = {});
