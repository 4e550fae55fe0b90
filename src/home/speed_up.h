// Faster fights on the main screen, as a reward for watching an advertisement.
#pragma once

#include "runtime/declared.h"

// True while the countdown of the faster fights runs, even while the player fights elsewhere.
inline Declared<bool> SMGui01_refreshSpeedUp_Flag;

// Starts the countdown of the faster fights if the player's record has time left.
void SMGui01_refreshSpeedUpInfo();
// Called in each frame while the countdown runs. Sets the speed of the fight, shows the time that is left, and ends the
// countdown.
void SMGui01_refreshSpeedUp();

void loadSpeedUp();
