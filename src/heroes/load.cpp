// Registers the screens about heroes at startup, and the handlers for the server's answers about heroes.
#include "heroes/card_mgr.h"
#include "heroes/hero_detail.h"
#include "heroes/soul_layer.h"

void loadHeroes() {
    loadCardMgr();
    loadHeroDetail();
    loadSoulLayer();
}
