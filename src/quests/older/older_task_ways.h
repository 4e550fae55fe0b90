// Where the 前往 button of a task or an achievement leads from the town.
#pragma once

#include "quests/guide/gates.h"

// Returns the way to the town's screen for the task. If that is locked or doesn't exist, the way leads through the main
// screen, except for players who take the town's lessons.
Way olderWayToTask(int64_t task);
// True if the player can make progress with the task in the town. All other tasks only progress on the main screen.
bool countsInTown(int64_t task);
