// The window of a campaign stage, in which players start a fight or a sweep.
#pragma once

#include "modes/mission_types.h"

// `mode` is MissionType_Normal or MissionType_Elite.
void gui22Init(int64_t mission, MissionType mode, bool fromGetWay = false);
// Starts the very first fight at once, without this window and the choice of heroes.
void gotofirstfight();
