// What a drop can give, as a row of plates that tell more when they are held.
#pragma once

#include "engine/node.h"

// Fills the buttons NAME1, NAME2 … below `parent`, each of which holds a plate `plate`, and hides those left over.
void showDropCells(Node& parent, const std::string& name, int64_t drop);
