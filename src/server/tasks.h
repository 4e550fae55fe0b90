// Progress of daily tasks and achievements.
#pragma once

#include "server/player.h"

// A daily task counts what happens on its day alone.
void countTask(ServerPlayer& player, int64_t task, int64_t amount = 1);
