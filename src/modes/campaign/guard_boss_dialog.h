// The dialog about a guard boss: players can attack the boss, or sweep all bosses before it.
#pragma once

#include "engine/widgets.h"

// Asks the server who has beaten boss 1 to 36, and then opens the dialog.
void openGuardBoss(int64_t boss);
void showGoFightLayer();  // opens the dialog for the next boss
void closeGuardBoss();

std::shared_ptr<Button> getAttackConfirmMenuPoint();  // the attack button, for the guide

void loadGuardBossDialog();
