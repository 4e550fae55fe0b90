// The window of a campaign stage, in which players start a fight or a sweep.
#pragma once

#include <string>

#include "modes/mission_types.h"

// Opens the window of a campaign stage. `mode` is MissionType_Normal or MissionType_Elite.
void gui22Init(int64_t mission, MissionType mode, bool fromGetWay = false);
// Starts a new player's first fight at once, without the stage's window and the choice of heroes.
void gotofirstfight();
// The reason why the player can't sweep any stage yet; empty if they can.
std::string whySweepIsShut();
