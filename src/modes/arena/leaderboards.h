// The rankings of the town.
#pragma once

#include "modes/arena/rankings.h"

// Opens when the server has answered. The answer contains all five rankings.
void gui49Init(RankType tab = rankType_lv);
