// The older list of heroes: all that the player has and those he can still get.
#pragma once

#include "engine/layout.h"
#include "engine/widgets.h"
#include "heroes/card_mgr.h"

struct HeroList {
    Ref<Layout> gamelayer;       // none while it is closed
    std::vector<int64_t> owned;  // as listed: the detail and development screens leaf through them
};
inline HeroList gui07Table;

// With `pick` a tap on a hero closes the list and hands him over; those who practise are then left out.
void gui07Init(std::function<void(int64_t hero)> pick = {});
void closeHeroList();

void loadHeroList();
