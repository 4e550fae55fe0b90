// The older arena, in which players fight for each other's ranks.
#pragma once

#include "host/value.h"

// With `nextRankInfo` it shows those opponents instead of asking for some.
void gui42Init(const Value& nextRankInfo = {});
