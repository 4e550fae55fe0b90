// The town's endless tower. The main screen's challenge tower uses the same operations. Its file calls these functions
// if a request belongs to the endless tower.
#pragma once

#include "server/request.h"

void climbReadyGo(Request& request);
void climbWon(Request& request, int64_t floor);
void climbReward(Request& request);
