// The town's equipment: each hero has six pieces of their own.
#pragma once

#include "server/player.h"

// Gives six pieces to each hero who has none, once the player has won the first elite stage. Removes the pieces of
// heroes who are gone. Called after every change of a player.
void outfitHeroes(ServerPlayer& player);
