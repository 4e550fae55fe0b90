// Tells the player in words what is wrong with his saved game.
#pragma once

#include "server/world_trouble.h"

// Stands above all scenes until it is acknowledged. A newer one replaces only one that says the same.
void showSaveNotice(WorldTrouble trouble);
// The same for the file by which every server knows him.
void tellOfRecoveredDevice();
// In place of the game, which can't start: its one button leaves.
void showWhyNoStart(WorldTrouble trouble);
