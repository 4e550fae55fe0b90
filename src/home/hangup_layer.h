// The screen of the idle tasks, which earn idle gold over time. It shows their prices, levels and cycles, and the
// player's balance.
#pragma once

#include "engine/widgets.h"
#include "runtime/coin.h"

NodePtr HangupLayer_init(const NodePtr& parent);
// Updates the balance of idle gold on the screen of idle tasks, if that is open.
void setHangupViewTotalTitle(const coin& balance);
// Shows the idle gold that the tasks have earned as a number that rises from the balance, if the screen is open.
void showHangupEarned(const coin& amount);
// The buttons that the guide points at: two buttons of the first task, and the one that buys automatic harvest. The
// first two are null if the list doesn't show the first task.
struct HangupAnchors {
    std::shared_ptr<Button> levelUp, harvest, automatic;
};
HangupAnchors getHangupMenuPoint();
// Plays the effect for a gained level on a node. In a list, the effect belongs to the list's layer instead of a row,
// because rows are reused while the list scrolls.
void showLevelGained(const NodePtr& on, Vec2 at);
void showLevelGained(const NodePtr& layer, const Node& over);
