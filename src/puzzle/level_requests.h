// The two requests around a level: may it begin, and how it has ended. `uploadPuzzleLevel` is declared in level_run.h.
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

namespace puzzle {

// `slots` are the chosen props, from 1. False, with the reason shown, without a connection.
bool startPuzzleLevel(int64_t wayPoint, const std::vector<int>& slots = {});
inline Slot<int64_t> levelStartCallback;  // with the answer's code

void levelUploadAnswered(int64_t error, const Value& extra);
inline Declared<Value> lastLevelPay;  // the `rewardTab` of the last upload

}  // namespace puzzle
