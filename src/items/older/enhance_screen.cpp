#include "items/older/enhance_screen.h"

#include "ui/features.h"

void gui09Init(int, int64_t, bool) { showNotOpenYet(); }
