// Progress of daily tasks and achievements.
#pragma once

#include "server/request.h"

// A daily task counts what happens on its day alone.
void countTask(ServerPlayer& player, int64_t task, int64_t amount = 1);
// Called after each successful operation: counts what tasks ask for, and brings achievements up to date.
void countTasks(const Request& request);

// The diamonds of a month card for the days since its last claim. False when there is nothing to claim.
bool claimMonthCard(Request& request, int card);
