// The levels of the puzzle mode: `assets/data/puzzle/levels.txt`, as records of the form that the board reads.
#pragma once

#include "host/value.h"

namespace puzzle {

// The rules of a level; null for one that doesn't exist.
const Value& MapCondition(int64_t level);
const std::map<int64_t, Value>& puzzleLevels();

constexpr int64_t MIN_MAPID = 1001, MAX_MAPID = 1060;  // levels on the map; others belong to activities and lessons

}  // namespace puzzle
