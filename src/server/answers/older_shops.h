// The town's chests, its discount shop and the festival shop.
#pragma once

#include "server/request.h"

// Answers `lucky` if the request names one of the town's chests.
void drawOlderChest(Request& request);
// Opens a random mystery chest, from which the player can draw for two hours.
void openMysteryChest(Request& request);
