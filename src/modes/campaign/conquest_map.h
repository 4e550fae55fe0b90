// The conquest map, first tab of the main screen: cities, villages and their guard bosses.
#pragma once

#include "engine/node.h"

// Builds the tab in `parent` and gives its layer; none if it can't open.
NodePtr MarchLayer_init(const NodePtr& parent);
