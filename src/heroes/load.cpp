// Registers the heroes and their screens at startup.
#include "heroes/card_mgr.h"
#include "heroes/hero_detail.h"
#include "heroes/soul_layer.h"

void loadHeroes() {
    loadCardMgr();
    loadHeroDetail();
    loadSoulLayer();
}
