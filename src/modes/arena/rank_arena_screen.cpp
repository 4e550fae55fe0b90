#include "modes/arena/rank_arena_screen.h"

#include "ui/features.h"

void gui42Init(const Value&) { showNotOpenYet(); }
