// The stored data of one idle task, which earns idle gold over time: its level, its running cycle, and whether its gold
// is collected automatically.
#pragma once

#include "net/record.h"

struct HangupRecord {
    int64_t hangupID = 0, level = 0, worktime = 0, workseconds = 0, autoHangup = 0, finish = 0, devalue1 = 0,
            devalue2 = 0;

    static constexpr UnitName UNIT{SYS_HANGUP, "mHangupMgr", "hangup"};
    int64_t key() const { return hangupID; }
    static void registerKeys(Keys<HangupRecord>& keys);
};
