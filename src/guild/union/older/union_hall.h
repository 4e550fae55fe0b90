// The town's union screen: members, ranking, applications and log, and the leader's functions.
#pragma once

#include "host/value.h"

// Opens the screen. Type 1 is for members and has the tabs 1 to 4. Type 2 is the list of unions for players without
// one. Without an answer in `info`, type 1 shows the contents of `gui47Data`.
void gui47Init(int type = 1, int mode = 1, const Value& info = {});
