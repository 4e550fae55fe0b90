// The older screen that enhances one piece of a hero's equipment.
#pragma once

// Slots count from 1. With `canGoToHero` it shows the way to his own development.
void gui09Init(int slot, int64_t hero, bool canGoToHero = true);
