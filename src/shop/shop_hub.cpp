#include "shop/shop_hub.h"

#include "ui/features.h"

NodePtr ShopLayer_init(const NodePtr&) {
    showNotOpenYet();
    return nullptr;
}
