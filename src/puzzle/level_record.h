// The result of the last match-3 level, kept on the device until the server has it.
#pragma once

#include "host/value.h"

namespace puzzle {

// Stores a level's result on the device, in place of the last one for the same server. `level` holds `wayPoint`,
// `PVEScore`, `itemCost`, `costStep`, `lastStep` and `costTime`, and for an activity `collected`.
void levelInfoWriteIntoFile(Value level);

// Uploads the stored result again if it belongs to this player and this server. Called after each login.
void uploadLevelRecord();
void forgetLevelRecord();  // deletes the stored result, once the server has answered its upload

}  // namespace puzzle
