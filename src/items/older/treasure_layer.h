// The treasures: pieces of equipment that are put to work and raised, the pavilion of the others, and their shop.
#pragma once

#include "ui/view.h"

// A panel of 320 × 340 that its host removes again.
std::shared_ptr<View> TreasureLayer_init(Node& parent);

void loadTreasureLayer();
