// The stage run on the server: each stage that is entered, and what its enemies leave behind.
#pragma once

#include "server/player.h"

// The first stage begins now: no time from before counts for the results to come.
void restartStageRun(ServerPlayer& player, int64_t now);
