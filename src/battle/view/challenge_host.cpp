#include "battle/view/challenge_host.h"

#include "ui/features.h"

void BattleInfoLayer_init(int64_t, MissionType, CombatData, int) { showNotOpenYet(); }
