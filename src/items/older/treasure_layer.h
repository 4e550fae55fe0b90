// The treasures: those that are in use and can be raised, all others, and their shop.
#pragma once

#include "ui/view.h"

// Creates the layer with the treasures, a panel of 320 × 340. The caller removes it.
std::shared_ptr<View> TreasureLayer_init(Node& parent);

void loadTreasureLayer();
