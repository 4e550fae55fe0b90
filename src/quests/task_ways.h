// Where a daily task or an achievement is done.
#pragma once

#include "quests/guide/gates.h"

Way wayToTask(int64_t task);  // from the main screen
