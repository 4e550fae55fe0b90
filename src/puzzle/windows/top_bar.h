// Two bars for the top of a screen.
#pragma once

#include "engine/node.h"

namespace puzzle {

// Coins and diamonds, and where the bar has `roleLevel`, the role's level and how far it is to the next.
void refreshEconomicTopBar(Node& bar);
// Adds a pip for every point of energy, with the time to the next. It keeps itself up to date, and ends with its
// parent.
NodePtr startPowerTopBar(Node& parent);

void showPowerTopBar();  // in a window, since no screen holds it

}  // namespace puzzle
