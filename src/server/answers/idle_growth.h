// Idle gold on the server: what the automatic tasks have earned, also while the player was away.
#pragma once

#include "server/player.h"

// Pays the cycles that have passed until now. Everything that looks at idle gold asks for it first.
void countIdleGold(ServerPlayer& player, int64_t now);
