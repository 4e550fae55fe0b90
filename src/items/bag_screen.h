// The bag: looking at goods and using them, and the places for equipment.
#pragma once

void BagLayer_init();
void closeBagLayer();  // with all that was opened from it

void loadBagLayer();
