// The older endless tower's side of the operations that it shares with the challenge tower.
#pragma once

#include "server/request.h"

void climbReadyGo(Request& request);
void climbWon(Request& request, int64_t floor);
void climbReward(Request& request);
