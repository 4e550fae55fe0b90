#include "shop/currency_shops.h"

#include "ui/features.h"

void OtherShopLayer_init(int) { showNotOpenYet(); }
