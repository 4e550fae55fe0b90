// The client's requests to begin a match-3 level and to end it. `uploadPuzzleLevel` is declared in level_run.h.
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

namespace puzzle {

// Asks the server to begin a level. `slots` are the numbers of the items chosen in the entry popup, from 1. Without a
// connection it tells the player and returns false.
bool startPuzzleLevel(int64_t wayPoint, const std::vector<int>& slots = {});
inline Slot<int64_t> levelStartCallback;  // called with the error code of the server's answer to a level's start

void levelUploadAnswered(int64_t error, const Value& extra);
inline Declared<Value> lastLevelPay;  // the rewards that the last upload has brought

}  // namespace puzzle
