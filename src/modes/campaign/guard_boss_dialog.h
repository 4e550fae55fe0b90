// The dialog about a guard boss of the conquest map: attack him, or sweep up to him.
#pragma once

#include "engine/geometry.h"

// Asks who has beaten boss 1 to 36, and opens it with the answer.
void openGuardBoss(int64_t boss);
void showGoFightLayer();  // on the boss who is next
void closeGuardBoss();

Vec2 getAttackConfirmMenuPoint();  // for the guide

void loadGuardBossDialog();
