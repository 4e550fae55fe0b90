// The idle tasks on the main screen: prices, levels, cycles, and the purse of idle gold.
#pragma once

#include "engine/node.h"
#include "runtime/coin.h"

NodePtr HangupLayer_init(const NodePtr& parent);
// Redraws the balance, if the screen is open.
void setHangupViewTotalTitle(const coin& balance);
// Lets the pay of a cycle rise from the purse, if the screen is open.
void showHangupEarned(const coin& amount);
// What the guide points at, in the scene: two buttons of the first task, and automatic harvest for idle gold. {0, 0}
// for one that isn't shown.
struct HangupAnchors {
    Vec2 levelUp, harvest, automatic;
};
HangupAnchors getHangupMenuPoint();
// Shows on a node that a level was gained. For a part of a row it stands in the row's layer, since rows are used again.
void showLevelGained(const NodePtr& on, Vec2 at);
void showLevelGained(const NodePtr& layer, const Node& over);
