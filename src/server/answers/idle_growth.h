// Idle gold on the server: what the automatic tasks have earned, also while the player was away.
#pragma once

#include "server/player.h"

// An absence counts for six hours, or twelve with a card. The first request after it, whatever it asks, passes over the
// rest; true if there was one.
bool passUnpaidTime(ServerPlayer& player, int64_t now);
// Pays the cycles that have passed until now. Everything that looks at idle gold asks for it first.
void countIdleGold(ServerPlayer& player, int64_t now);
