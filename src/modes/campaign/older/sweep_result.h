// The window with the rewards of a sweep, which wins stages without a fight. Each victory has a row.
#pragma once

#include "host/value.h"

// Opens the window. `mission` is 0 for a sweep outside the campaign. `passes` has the rewards of each victory: a list
// of [goods id or currency, count], or a `rewardTab`.
void gui22_01Init(int64_t mission, const Value& passes, const Value& extras = {}, bool levelledUp = false,
                  bool doubled = false);
