// The town's arena, in which players fight for ranks.
#pragma once

#include "host/value.h"

// Opens the arena. `nextRankInfo` contains the opponents; without it, the server is asked for them.
void gui42Init(const Value& nextRankInfo = {});
