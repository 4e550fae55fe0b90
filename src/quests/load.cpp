// Sets up tasks and signing in at the start.
#include "quests/task_mgr.h"

void loadQuests() { loadTaskMgr(); }
