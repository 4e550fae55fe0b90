// Prices that don't belong to a single offer, and the names and pictures of shops.
#pragma once

#include "profile/basic_record.h"
#include "runtime/reward_table.h"

inline constexpr PriceList HeroShopRefreshCost{"HeroShopRefreshCost"};  // diamonds for new stock in the hero shop
inline constexpr PriceList OpenWorkCardCost{"OpenWorkCardCost"};  // price of the next place in the march in diamonds
inline constexpr const PriceList& OpenWorkTreasureCost = OpenWorkCardCost;
inline constexpr PriceList DianJinCostData{"DianJinCostData"};  // price of the nth purchase of gold coins in diamonds
// The price of stamina in diamonds. The first purchase of a day costs half, rounded down.
inline constexpr PriceList BuyStaminaCost{"BuyStaminaCost"};
constexpr int BUY_STAMINA_GET = 60, BUY_SKILLPOINT_GET = 20;
constexpr int64_t RENAME_PRICE = 500;  // price of a new name in diamonds; the first change is free

// The price of the next place in the march. The guide gives the third place, so it is free at any time.
inline int64_t workPlacePrice(const BasicRecord& player) {
    return player.MaxWorkCard < 3 ? 0 : OpenWorkCardCost[player.MaxWorkCard - 2];
}

inline int64_t treasurePlacePrice(const BasicRecord& player) {
    return OpenWorkTreasureCost[std::max<int64_t>(player.MaxWorkTreasure - 2, 1)];
}

// Result codes: an offer was sold already; the player has all places in the march, or all places for treasures.
constexpr int64_t OFFER_SOLD_OUT = 1, NO_MORE_PLACES = 1;

constexpr char FREE[] = "[#c4f5a8]免费[/]";  // the text on a button for something that costs nothing

// The prices in diamonds for the day's nth purchase of stamina and of skill points, and the number of gold coins that
// one purchase of gold coins gives.
inline int64_t staminaPrice(int64_t n) { return n == 1 ? BuyStaminaCost[1] / 2 : BuyStaminaCost[n]; }
constexpr int64_t skillPointPrice(int64_t n) { return (n + 1) / 2 * 50; }
constexpr int64_t moneyForGold(int64_t roleLevel) { return 40000 + 500 * roleLevel; }

// The price in gold coins for the nth paid renewal of a shop's stock, for shops 3 to 7. It starts at 200 and doubles
// with each renewal up to the fifth, and with each band of role levels. Up to role level 30, one mine key can pay for
// the first renewal. Shop 2 costs one diamond.
constexpr int64_t RefreshShopCost(int shop, int64_t renewal, int64_t roleLevel) {
    if (shop == 2) return 1;
    int band = roleLevel <= 10 ? 0 : roleLevel <= 30 ? 1 : roleLevel <= 60 ? 2 : 3;
    return int64_t(200) << (std::clamp<int64_t>(renewal, 1, 5) - 1 + band);
}

// Returns the name of shop 1 to 7; empty for any other number.
constexpr const char* ShopInfo(int shop) {
    constexpr std::array<const char*, 7> NAMES{"武将商店", "宝物商店", "初级商店", "高级商店",
                                               "荣誉商店", "军团商店", "异界商店"};
    return shop >= 1 && shop <= 7 ? NAMES[size_t(shop - 1)] : "";
}
// Returns the picture of a place where players get items, for the list of sources.
constexpr const char* SystemIcon(std::string_view place) {
    return place == "商店"       ? "SMGUI18_43.png"
           : place == "试炼台"   ? "SMGUI18_44.png"
           : place == "挑战塔"   ? "SMGUI18_45.png"
           : place == "远征"     ? "SMGUI18_46.png"
           : place == "每日任务" ? "SMGUI18_47.png"
                                 : "SMGUI18_48.png";
}
// Returns the tab that shows a shop.
constexpr int ShopIDMap(int shop) { return shop >= 3 && shop <= 7 ? shop - 2 : 3; }

// Valuables that the town's shop offers to buy.
constexpr std::array<int, 3> SaleGoodsIDTable{540001, 540002, 540003};
// The stamina potions in the town's list. Requests name them by their position here.
constexpr std::array<int, 3> StaminaBottleIDTable{540005, 540006, 540007};
