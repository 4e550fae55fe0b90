// Two bars for the top of a screen: one with the currencies, one with the energy.
#pragma once

#include "engine/node.h"

namespace puzzle {

// Shows coins and diamonds. If the bar has `roleLevel`, also shows the role's level and its progress to the next.
void refreshEconomicTopBar(Node& bar);
// Adds a bar with a dot for each point of energy, and the time until the next point. The bar updates itself.
NodePtr startPowerTopBar(Node& parent);

void showPowerTopBar();  // shows the energy bar in a window of its own, because no screen has it

}  // namespace puzzle
