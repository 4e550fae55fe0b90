// The bag, in which players look at goods and use them, and buy places for equipment.
#pragma once

void BagLayer_init();
void closeBagLayer();  // also closes all windows that were opened from the bag

void loadBagLayer();
