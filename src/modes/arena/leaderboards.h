// The rankings of the town.
#pragma once

#include "modes/arena/rankings.h"

// Asks the server for all five rankings, and opens the window when they have arrived.
void gui49Init(RankType tab = rankType_lv);
