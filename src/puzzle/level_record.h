// The result of the last puzzle level, kept on the device until the server has it.
#pragma once

#include "host/value.h"

namespace puzzle {

// Replaces the one that is kept: `level` holds `wayPoint`, `PVEScore`, `itemCost`, `costStep`, `lastStep` and
// `costTime`.
void levelInfoWriteIntoFile(Value level);

// Sends it again if it is this player's, on this server. Called when the player has come into the game.
void uploadLevelRecord();
// The campaign unit passes on the answers to its uploads: once the server has the record, the device forgets it.
void levelRecordAnswered(int64_t error);

}  // namespace puzzle
