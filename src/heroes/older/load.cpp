// Registers the town's hero screens at startup.
#include "heroes/older/destiny.h"
#include "heroes/older/development.h"
#include "heroes/older/formation_screen.h"
#include "heroes/older/fragment_tip.h"
#include "heroes/older/handbook.h"
#include "heroes/older/hero_list.h"
#include "heroes/older/hero_soul.h"
#include "heroes/older/older_detail.h"
#include "heroes/older/strength_rise.h"

void loadOlderHeroes() {
    loadOlderDetail();
    loadDestiny();
    loadHeroList();
    loadFragmentTip();
    loadFormationScreen();
    loadDevelopment();
    loadStrengthRise();
    loadHandbook();
    loadHeroSoul();
}
