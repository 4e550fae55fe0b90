#include "quests/older/older_tasks.h"

#include "ui/features.h"

void gui15Init() { showNotOpenYet(); }
