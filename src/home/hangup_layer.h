// The idle tasks on the main screen: prices, levels, cycles, and the purse of idle gold.
#pragma once

#include "engine/node.h"
#include "runtime/coin.h"

NodePtr HangupLayer_init(const NodePtr& parent);
// Redraws the balance, if the screen is open.
void setHangupViewTotalTitle(const coin& balance);
// Y position and height of a list that fills the screen between a top and a bottom margin, on any device.
struct ListPlace {
    double y, height;
};
ListPlace getTableViewPosAndHeight(double top, double bottom);
// Shows on a node that it has gained a level.
void showLevelGained(const NodePtr& on, Vec2 at);

void loadHangupLayer();
