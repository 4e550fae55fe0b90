// The six older pieces of each hero.
#pragma once

#include "server/player.h"

// Once the first elite stage is won every hero has his six, and they go when he does. Called after every change.
void outfitHeroes(ServerPlayer& player);
