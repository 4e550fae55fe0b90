// The town's shops, one per tab, and the offer to buy the valuables in the player's bag.
#pragma once

// Opens a tab: 1 the town's own shop, 2 and 7 the black shops, 3 arena, 4 union, 5 expedition. Tab 6 isn't open yet.
void gui43Init(int shop = 1);
