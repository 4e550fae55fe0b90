// The bar over the older full screens: gold coins, diamonds, stamina, what runs out, and the red points of the menu
// beside it.
#pragma once

#include "engine/layout.h"

// Fills a bar (layout "TopBar"); screens call it when they open and then every second.
void showPVEBasicInfor(Node& bar, bool showChest = false);
std::string staminaText();  // "45/60"

// Menu bars on the screen. Their members point1 to point4 are red points.
void TopBarMenuTableAddNode(const NodePtr& menu);  // for as long as it lives
void RefreshAllTopBarMenu();                       // call it after any change that can light a point
void refreshMenuBarRedPoint(Node& menu);

void loadTopBar();
