#include "shop/older/buy_quantity.h"

#include "ui/features.h"

void gui2003Init(int64_t, int64_t, int, int64_t, int, int, Value) { showNotOpenYet(); }
