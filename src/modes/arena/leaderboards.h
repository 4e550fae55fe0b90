// The rankings of the town.
#pragma once

#include "modes/arena/rankings.h"

// Opens with the server's answer, which holds all five.
void gui49Init(RankType tab = rankType_lv);
