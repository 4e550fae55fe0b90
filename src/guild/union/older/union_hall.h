// The older union screen: members, ranking, applications and log, and the leader's controls.
#pragma once

#include "host/value.h"

// Type 1 is a member's, with the tabs 1 to 4; type 2 is the list for a player without a union. Without an answer type 1
// shows what `gui47Data` holds.
void gui47Init(int type = 1, int mode = 1, const Value& info = {});
