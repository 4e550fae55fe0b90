// Shows what the player can get from a drop, such as a stage's loot, as a row of plates. Holding a finger on a plate
// shows details.
#pragma once

#include "engine/node.h"

// Fills the buttons NAME1, NAME2 … below `parent` and hides those that aren't needed. Each button contains a plate
// `plate`.
void showDropCells(Node& parent, const std::string& name, int64_t drop);
