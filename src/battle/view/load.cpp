// Sets up what is seen of fights at the start.
#include "battle/view/hero_bar.h"

void loadBattleScreens() { loadHeroBar(); }
