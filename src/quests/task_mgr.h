// Tasks, achievements and their chests.
#pragma once

#include "net/unit.h"
#include "quests/task_record.h"

class taskMgr : public NetMultiUnit<taskMgr, TaskRecord> {};

inline taskMgr& GetTaskMgr() { return taskMgr::current(); }

void loadTaskMgr();
