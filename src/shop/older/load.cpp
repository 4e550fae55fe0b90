// Registers the screens of the town's shops and chests at startup.
#include "runtime/openers.h"
#include "shop/older/buy_quantity.h"
#include "shop/older/chest_draw.h"
#include "shop/older/points_shop.h"
#include "shop/older/town_shop.h"

void loadOlderShops() {
    bindOpener("gui34Init", [](const Words&) { gui34Init(); });
    bindOpener("gui3403Init", [](const Words& values) { gui3403Init(int(wordNumber(values, 1, 1))); });
    bindOpener("gui43Init", [](const Words& values) { gui43Init(int(wordNumber(values, 1, 1))); });
    bindOpener("gui2003Init",
               [](const Words& values) { gui2003Init(500001, wordNumber(values, 1, 1), 1, 1, BUY_GOODS); });
}
