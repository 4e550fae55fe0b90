// The screen for fights in the town's modes, replays and friendly fights.
#pragma once

#include "battle/rules/combat_data.h"
#include "modes/mission_types.h"

// Ends the running fight and opens a new one. At the end the screen sends the result, shows it, and leads back to the
// screen of `mode`. The record of a replay is in `data.extData_`.
void gui03_init(int64_t mission, MissionType mode, CombatData data, int combatType);

// Returns true once for each player, in the stage that introduces the dragon soul.
bool checkEnsignGuider();
// Open the introduction of the dragon soul, and the description of a boss. Both windows pause the running fight until
// they are closed.
void showEnsignGuider();
void displayBossInfomation(int boss, std::function<void()> closed = {});
