#include "modes/campaign/guard_boss_dialog.h"

#include "ui/features.h"

void showGoFightLayer() { showNotOpenYet(); }
