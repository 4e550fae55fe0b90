// The gold mine, which covers the main screen. `openMainTab(TAB_MINE)` is the way in.
#pragma once

#include "engine/node.h"

// Builds it in `parent` and gives its layer; none if it can't open.
NodePtr MineLayer_init(const NodePtr& parent);
