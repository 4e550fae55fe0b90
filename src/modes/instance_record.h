// A trial or boss fight: tries left on the day of `Time`, best result.
#pragma once

#include "net/record.h"

struct InstanceRecord {
    int64_t InstanceID = 0, Score = 0, Time = 0, Count = 0, Level = 0;

    static constexpr UnitName UNIT{SYS_INSTANCE, "mInstanceMgr", "instance"};
    int64_t key() const { return InstanceID; }
    static void registerKeys(Keys<InstanceRecord>& keys) {
        keys.registerKey("InstanceID", &InstanceRecord::InstanceID);
        keys.registerKey("Score", &InstanceRecord::Score);
        keys.registerKey("Time", &InstanceRecord::Time);
        keys.registerKey("Count", &InstanceRecord::Count);
        keys.registerKey("Level", &InstanceRecord::Level);
    }
};
