// How friends help with a player's treasure hunt.
#pragma once

#include "server/player.h"

// Lets a friend shorten the player's running treasure hunt, if a help slot is free. Each friend helps once a day.
void helpWithHunt(ServerPlayer& player, int64_t helper);
