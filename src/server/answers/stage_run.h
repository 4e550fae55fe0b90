// The stage run on the server: each stage that is entered, and what its enemies leave behind.
#pragma once

#include "server/player.h"

// The player stands at this stage's key, further than before: records, and the gold mine from its stage on.
void reachStage(ServerPlayer& player, int64_t key);

// A stage begins now: no time from before counts for the results to come.
void restartStageRun(ServerPlayer& player, int64_t now);

// The last stage that the heroes on duty get past by themselves, at most `limit`. They are known to get past `stage`.
int64_t marchesTo(const ServerPlayer& player, int64_t stage, int64_t limit);
