// The bag, in which players look at goods and use them, and buy places for equipment.
#pragma once

void BagLayer_init();
void closeBagLayer();  // closes the bag and all windows that were opened from it

void loadBagLayer();
