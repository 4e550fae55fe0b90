#include "modes/arena/leaderboards.h"

#include "ui/features.h"

void gui49Init() { showNotOpenYet(); }
