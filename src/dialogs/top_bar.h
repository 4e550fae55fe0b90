// The bar over the older full screens: gold coins, diamonds, stamina and what runs out.
#pragma once

#include "engine/layout.h"

// Fills a bar (layout "TopBar"); screens call it when they open and then every second.
void showPVEBasicInfor(Node& bar, bool showChest = false);
std::string staminaText();  // "45/60"

void loadTopBar();
