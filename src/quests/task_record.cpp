#include "quests/task_record.h"

void TaskRecord::registerKeys(Keys<TaskRecord>& keys) {
    keys.registerKey("TaskID", &TaskRecord::TaskID);
    keys.registerKey("Have", &TaskRecord::Have);
    keys.registerKey("Need", &TaskRecord::Need);
    keys.registerKey("Count", &TaskRecord::Count);
    keys.registerKey("Time", &TaskRecord::Time);
}
