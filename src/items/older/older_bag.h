// The town's bag. It shows goods by kind, and how each is used or where it is needed.
#pragma once

#include "quests/guide/gates.h"

void gui20Init();
Way wayToWashing();  // opens the forge's tab for washing with the first hero who can use it
