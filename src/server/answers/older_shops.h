// The town's chests, its discount shop and the festival shop.
#pragma once

#include "server/request.h"

// Draws prizes from one of the town's chests. This answers the operation `lucky` if the request names such a chest.
void drawOlderChest(Request& request);
// Opens a random mystery chest, from which the player can draw for two hours.
void openMysteryChest(Request& request);
