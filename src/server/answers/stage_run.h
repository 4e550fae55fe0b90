// The server's side of the stage run, in which the heroes on the main screen fight their way from stage to stage:
// results of the fights, and what the enemies drop.
#pragma once

#include "server/player.h"

// Moves the player forward to a stage, updates their records, and opens the gold mine from its stage on.
void reachStage(ServerPlayer& player, int64_t key);

// Call this when the player's stage run starts anew. Time that has passed before doesn't count for the fights that
// follow.
void restartStageRun(ServerPlayer& player, int64_t now);

// Returns the last stage that the marching heroes can win without the player's help, at most `limit`. The caller knows
// that they can win `stage`.
int64_t marchesTo(const ServerPlayer& player, int64_t stage, int64_t limit);
