// The forge's first tab, which improves one piece of a hero's equipment.
#pragma once

// Opens the tab. Slots count from 1. `canGoToHero` shows a button that leads to the hero's own screen.
void gui09Init(int slot, int64_t hero, bool canGoToHero = true);
