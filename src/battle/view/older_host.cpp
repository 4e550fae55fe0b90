#include "battle/view/older_host.h"

#include "ui/features.h"

void gui03_init(int64_t, MissionType, CombatData, int) { showNotOpenYet(); }
