// The bar over the older full screens: gold coins, diamonds, stamina and what runs out.
#pragma once

#include "engine/layout.h"

class View;

// Fills a bar (layout "TopBar").
void showPVEBasicInfor(Node& bar, bool showChest = false);
// Does so with the member `bar` of a screen, and keeps it up to date.
void runTopBar(View& view, bool showChest = false);
std::string staminaText();  // "45/60"

void loadTopBar();
