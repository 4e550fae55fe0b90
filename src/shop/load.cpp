// Registers the screens of shops, purchases and VIP levels at startup, and the handlers for the server's answers about
// purchases.
#include "home/main_scene.h"
#include "runtime/openers.h"
#include "shop/currency_shops.h"
#include "shop/first_recharge.h"
#include "shop/purchase.h"
#include "shop/recharge.h"
#include "shop/redeem_code.h"
#include "shop/vip_screen.h"

void loadShop() {
    loadRecharge();
    bindOpener("RechargeOrBuyMontyCard", [](const Words& values) { RechargeOrBuyMontyCard(wordNumber(values, 1, 3)); });
    bindOpener("ShopLayer_init", [](const Words&) { openMainTab(TAB_SHOP); });
    bindOpener("OtherShopLayer_init", [](const Words& values) { OtherShopLayer_init(int(wordNumber(values, 1, 3))); });
    bindOpener("gui51Init", [](const Words& values) {
        gui51Init(int(wordNumber(values, 1, 1)), int(wordNumber(values, 2, 1)), wordNumber(values, 3));
    });
    bindOpener("gui70Init", [](const Words&) { gui70Init(); });
    bindOpener("SMGui0129Init", [](const Words& values) { SMGui0129Init(word(values, 1)); });
}
