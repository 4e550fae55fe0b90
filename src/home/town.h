// What the town screen shares with the figures of its dungeons.
#pragma once

#include "runtime/declared.h"

struct Town {
    std::map<int64_t, double> dungeonCritical;  // by dungeon index: the chance, 0 to 1, that a tap is critical
};
inline Declared<Town> gui01_Table;
