// The main screen's window of daily tasks and achievements, with their chests.
#pragma once

void QuestLayer_init();
void closeQuestLayer();  // also closes the chest's window over it
