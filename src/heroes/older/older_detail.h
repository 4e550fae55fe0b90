// The town's page about one hero: equipment, skills, destiny, fates, and buttons that lead to the screens on which the
// hero is raised.
#pragma once

#include "heroes/card_mgr.h"

struct OlderHero {
    int64_t uuid = 0;
    int64_t dataId = 0;      // data id of a hero in the catalogue, whom the player may lack
    bool catalogue = false;  // shows the hero without the buttons that raise heroes
    // Only set if the page was opened from a dungeon, where the hero can be replaced or removed.
    std::function<void()> replace, withdraw;
};
void win06_init(const OlderHero& hero);
inline void OpenPokedex(int64_t hero) { win06_init({.dataId = hero, .catalogue = true}); }
void closeOlderDetail();
// Shows hero `now` on the open page of a hero if it has shown hero `before`. The town's other hero screens call this
// when the player selects another hero there, so that the page below follows them.
void followInDetail(int64_t before, int64_t now);

void loadOlderDetail();
