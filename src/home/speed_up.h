// The faster endless fight, for an advertisement.
#pragma once

#include "runtime/declared.h"

inline Declared<bool> SMGui01_refreshSpeedUp_Flag;  // the countdown runs, also while the player fights elsewhere

// Starts the countdown if the player's record has time left.
void SMGui01_refreshSpeedUpInfo();
// Each frame of the stage run while it runs: sets the fight's pace, shows what is left, and ends it.
void SMGui01_refreshSpeedUp();

void loadSpeedUp();
