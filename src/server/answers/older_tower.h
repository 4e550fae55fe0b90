// The town's endless tower, as far as it uses the same operations as the challenge tower.
#pragma once

#include "server/request.h"

void climbReadyGo(Request& request);
void climbWon(Request& request, int64_t floor);
void climbReward(Request& request);
