// The record of a trial or of the world boss: the attempts left on the day of `Time`, and the best result.
#pragma once

#include "net/record.h"

// The tens digit of a trial's id is its kind: a time trial against a boss, one against a boss with a shield, a trial by
// damage, or the mirror.
enum : int { TypeInstance1, TypeInstance2, TypeInstance3, TypeInstance4 };
constexpr int GetFBNumber(int64_t instanceID) { return int(instanceID / 10 % 10 + 1); }
constexpr bool isDamageTrial(int64_t instanceID) { return GetFBNumber(instanceID) - 1 == TypeInstance3; }
constexpr bool isMirrorTrial(int64_t instanceID) { return GetFBNumber(instanceID) - 1 == TypeInstance4; }

struct InstanceRecord {
    int64_t InstanceID = 0, Score = 0, Time = 0, Count = 0, Level = 0;

    static constexpr UnitName UNIT{SYS_INSTANCE, "mInstanceMgr", "instance"};
    int64_t key() const { return InstanceID; }
    static void registerKeys(Keys<InstanceRecord>& keys);
};
