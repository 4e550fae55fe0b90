// The town's screen of daily tasks and achievements.
#pragma once

#include <string>

// Opens the screen: tab 1 shows the daily tasks if they are open, tab 2 the achievements.
void gui15Init(int tab = 1);
std::string whyDailyTasksAreShut();  // the stage that opens the daily tasks; empty if they are open
bool isTownTaskDue();                // true if a reward waits on that screen
