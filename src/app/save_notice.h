// Tells the player about problems with the saved game.
#pragma once

#include "server/world_trouble.h"

// Shows the problem above all scenes until the player acknowledges it. A newer message only replaces one with the same
// text.
void showSaveNotice(WorldTrouble trouble);
// Says that the file with the device's identity was restored.
void tellOfRecoveredDevice();
// Says why the game can't start, and is shown in the game's place. The only button closes the game.
void showWhyNoStart(WorldTrouble trouble);
