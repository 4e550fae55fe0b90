// Where the player does a daily task or an achievement, as seen from the main screen.
#pragma once

#include "quests/guide/gates.h"

Way wayToTask(int64_t task);
