// The record of a daily task, achievement chain, chest, welfare task or guide task.
#pragma once

#include "net/record.h"

struct TaskRecord {
    int64_t TaskID = 0, Have = 0, Need = 0, Count = 0, Time = 0;

    static constexpr UnitName UNIT{SYS_TASK, "mTaskMgr", "task"};
    int64_t key() const { return TaskID; }
    static void registerKeys(Keys<TaskRecord>& keys);
};
