// Where the go-to of a task or an achievement leads from the town.
#pragma once

#include "quests/guide/gates.h"

// To the screen of the town where it is done, or where that is shut or there is none by way of the main screen. A pupil
// of the town isn't sent away.
Way olderWayToTask(int64_t task);
bool countsInTown(int64_t task);  // else only the march brings it on
