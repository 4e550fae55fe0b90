// The popup about one stage of the older campaign, from which it is fought or swept.
#pragma once

#include "modes/mission_types.h"

// `mode` is normal or elite.
void gui22Init(int64_t mission, MissionType mode, bool fromGetWay = false);
// Fights the first stage at once, without its popup and the choice of heroes.
void gotofirstfight();
