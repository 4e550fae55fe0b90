#include "modes/campaign/chapter_map.h"

#include "ui/features.h"

void gui21Init(int64_t, std::function<void()>, bool) { showNotOpenYet(); }
