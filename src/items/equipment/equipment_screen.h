// The equipment screen, fourth tab of the main screen: what the marching heroes wear, and the pieces in store.
#pragma once

#include "engine/node.h"

// Builds the tab in `parent` and gives its layer; none if it can't open.
NodePtr ItemLayer_init(const NodePtr& parent);

// ---- As if its buttons were tapped, for those who lead the player here
void SMGui08_02();  // the tab of the pieces in store
void SMGui08_03();  // there: decompose many; on the first tab: equip all
