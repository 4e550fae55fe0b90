// The main screen's window of daily tasks and achievements, with their chests.
#pragma once

void QuestLayer_init();
void closeQuestLayer();  // closes the window of tasks, and the chest's window over it
