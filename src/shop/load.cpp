// Sets up shops, purchases and VIP at the start.
#include "shop/recharge.h"

void loadShop() { loadRecharge(); }
