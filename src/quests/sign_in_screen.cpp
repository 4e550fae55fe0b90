#include "quests/sign_in_screen.h"

#include "ui/features.h"

void DailyCheckLayer_init() { showNotOpenYet(); }
