// The shop, last tab of the main screen: the chests, and the ways to the other shops.
#pragma once

#include "engine/node.h"

// Builds the tab in `parent` and gives its layer; none if it can't open.
NodePtr ShopLayer_init(const NodePtr& parent);
