// Idle gold on the server: what automatic idle tasks earn, also while the player is away.
#pragma once

#include "server/player.h"

// Call this before each request. After an absence, idle tasks are paid for at most six hours, or twelve with the
// supreme month card. This skips the rest of the time, and returns true if there was any.
bool passUnpaidTime(ServerPlayer& player, int64_t now);
// Pays the automatic tasks' cycles that have ended by now. Call this before anything that reads the player's idle gold.
void countIdleGold(ServerPlayer& player, int64_t now);
