// Notices about what has happened to the game's data.
#pragma once

#include "runtime/declared.h"

struct DataConflict {
    bool armed = false;
    int64_t stage = 1001;
    std::string time;
};
inline Declared<DataConflict> dataConflict;

// The server has replaced all data; the puzzle map tells it when it next opens.
inline void armDataConflictTip(int64_t stage, const std::string& time) { *dataConflict = {true, stage, time}; }
