// The treasure hunt, as far as friends take part in it.
#pragma once

#include "server/player.h"

// A friend takes a free help slot of the player's running dig, if there is one.
void helpWithHunt(ServerPlayer& player, int64_t helper);
