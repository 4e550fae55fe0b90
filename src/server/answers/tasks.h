// Progress of daily tasks and achievements.
#pragma once

#include "server/request.h"

// Adds progress to a daily task or an achievement. A daily task starts again from 0 on each game day.
void countTask(ServerPlayer& player, int64_t task, int64_t amount = 1);
// Called after each successful operation. Adds the operation to the progress of daily tasks, and updates achievements.
void countTasks(const Request& request);

// Pays today's diamonds of a month card. Returns false if there is nothing to claim.
bool claimMonthCard(Request& request, int card);
