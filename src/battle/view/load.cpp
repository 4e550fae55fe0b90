// Registers the screens of fights at startup.
#include "battle/view/hero_bar.h"
#include "battle/view/older_result.h"
#include "battle/view/sample_fights.h"

void loadBattleScreens() {
    loadHeroBar();
    loadOlderResult();
    loadSampleFights();
}
