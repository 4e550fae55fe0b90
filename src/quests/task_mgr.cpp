#include "quests/task_mgr.h"

void loadTaskMgr() {
    taskMgr::construct();
    taskMgr::registerNotify("init");
    taskMgr::registerNotify("update");
}
