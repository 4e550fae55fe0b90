// The shop, the last tab of the main screen. It has the chests, and buttons that lead to the other shops.
#pragma once

#include "engine/node.h"

// Builds the tab in `parent` and returns its layer; null if it can't open.
NodePtr ShopLayer_init(const NodePtr& parent);
