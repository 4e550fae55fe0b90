// The town's shops behind their tabs, and its offer to buy the valuables in the bag.
#pragma once

// By tab: 1 the town's own, 2 and 7 the black shops, 3 arena, 4 union, 5 expedition; 6 has not opened yet.
void gui43Init(int shop = 1);
