// At startup, registers what the portraits of heroes in a fight do when they are tapped, what follows the end of a
// fight, and the commands with which tests open fights.
#include "battle/view/hero_bar.h"
#include "battle/view/older_result.h"
#include "battle/view/sample_fights.h"

void loadBattleScreens() {
    loadHeroBar();
    loadOlderResult();
    loadSampleFights();
}
