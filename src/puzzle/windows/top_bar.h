// Two bars for the top of a screen.
#pragma once

#include "engine/node.h"

namespace puzzle {

// Coins, diamonds, the role's level and how far it is to the next: the template `economy` of PuzzleTopBar.
void refreshEconomicTopBar(Node& bar);
// Adds a pip for every point of energy, with the time to the next. It keeps itself up to date, and ends with its
// parent.
NodePtr startPowerTopBar(Node& parent);

void showTopBars();  // both in a window

}  // namespace puzzle
