// The older screen about one hero: who he is, his equipment and skills, his destiny and fates, and the ways to raise
// him.
#pragma once

#include "heroes/card_mgr.h"

struct OlderHero {
    int64_t uuid = 0;
    int64_t dataId = 0;                       // of the catalogue, for a hero that the player need not have
    bool catalogue = false;                   // shows what he is, without the ways to raise him
    std::function<void()> replace, withdraw;  // set for the place of a home dungeon
};
void win06_init(const OlderHero& hero);
inline void OpenPokedex(int64_t hero) { win06_init({.dataId = hero, .catalogue = true}); }
void closeOlderDetail();

void loadOlderDetail();
