#include "shop/older/town_shop.h"

#include "ui/features.h"

void gui43Init(int) { showNotOpenYet(); }
