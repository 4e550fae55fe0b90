#include "quests/quest_screen.h"

#include "ui/features.h"

void QuestLayer_init() { showNotOpenYet(); }
