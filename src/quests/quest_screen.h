// The daily tasks and achievements, with their chests.
#pragma once

void QuestLayer_init();
void closeQuestLayer();  // and the chest that is open over it
