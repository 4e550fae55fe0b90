// The top bar of the town's screens: gold coins, diamonds, stamina and running countdowns.
#pragma once

#include "engine/layout.h"

class View;

// Shows the player's currencies, stamina and countdowns in a bar, which is a layout called "TopBar".
void showPVEBasicInfor(Node& bar, bool showChest = false);
// Fills the member `bar` of a screen and keeps it up to date.
void runTopBar(View& view, bool showChest = false);
std::string staminaText();  // the player's stamina and its limit, such as "45/60"

void loadTopBar();
