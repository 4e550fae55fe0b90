// The town's chests, its discount shop and the festival shop.
#pragma once

#include "server/request.h"

// `lucky` with a chest's name.
void drawOlderChest(Request& request);
// One of the mystery chests can be drawn from for two hours.
void openMysteryChest(Request& request);
