#include "shop/older/chest_draw.h"

#include "ui/features.h"

void gui34Init() { showNotOpenYet(); }
