// Registers the windows of tasks and of the sign-in at startup, and the handlers for the server's answers about tasks.
#include "quests/quest_screen.h"
#include "quests/sign_in_screen.h"
#include "quests/task_mgr.h"
#include "runtime/openers.h"

void loadQuests() {
    loadTaskMgr();
    bindOpener("QuestLayer_init", [](const Words&) { QuestLayer_init(); });
    bindOpener("DailyCheckLayer_init", [](const Words&) { DailyCheckLayer_init(); });
}
