// The challenge hub, fifth tab of the main screen: the ways to arena, trials, world boss and tower.
#pragma once

#include "engine/node.h"

// Builds the tab in `parent` and gives its layer; none if it can't open.
NodePtr InstanceLayer_init(const NodePtr& parent);

// ---- As if its buttons were tapped, for those who lead the player here
void SMGui05_01();    // the arena tab
void SMGui05_02();    // the trials tab
void SMGui05_03();    // the tower tab
void SMGui0501_01();  // into the arena
void SMGui0501_03();  // the daily stage ranking
void SMGui0523_01();  // to the world boss
