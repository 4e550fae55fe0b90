// The result of the last puzzle level, kept on the device until the server has it.
#pragma once

#include "host/value.h"

namespace puzzle {

// Replaces the one that is kept: `level` holds `wayPoint`, `PVEScore`, `itemCost`, `costStep`, `lastStep` and
// `costTime`.
void levelInfoWriteIntoFile(Value level);

// Sends it again if it is this player's, on this server. Called when the player has come into the game.
void uploadLevelRecord();
void forgetLevelRecord();  // the server has answered an upload

}  // namespace puzzle
