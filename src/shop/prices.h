// What the shops charge beside the prices of their offers, and how they are called.
#pragma once

#include "profile/basic_record.h"
#include "quests/guide/guide_steps.h"
#include "runtime/reward_table.h"

inline constexpr PriceList HeroShopRefreshCost{"HeroShopRefreshCost"};  // diamonds for paid renewal n
inline constexpr PriceList OpenWorkCardCost{"OpenWorkCardCost"};        // diamonds for the next place in the march
inline constexpr const PriceList& OpenWorkTreasureCost = OpenWorkCardCost;
inline constexpr PriceList DianJinCostData{"DianJinCostData"};  // diamonds for purchase n of gold coins
inline constexpr PriceList BuyStaminaCost{"BuyStaminaCost"};    // diamonds; the day's first costs half, rounded down
constexpr int BUY_STAMINA_GET = 60, BUY_SKILLPOINT_GET = 20;
constexpr int64_t RENAME_PRICE = 500;  // diamonds; the first change is free

// The next place in the march: the guide gives the third one, and nobody else has only two.
inline int64_t workPlacePrice(const BasicRecord& player) {
    return player.RookieStep == STEP_THIRD_PLACE ? 0 : OpenWorkCardCost[std::max<int64_t>(player.MaxWorkCard - 2, 1)];
}

inline int64_t treasurePlacePrice(const BasicRecord& player) {
    return OpenWorkTreasureCost[std::max<int64_t>(player.MaxWorkTreasure - 2, 1)];
}

constexpr char FREE[] = "[#c4f5a8]免费[/]";  // in the place of a price on a button

// What purchase n of a day costs in diamonds, and what one of gold coins gives.
inline int64_t staminaPrice(int64_t n) { return n == 1 ? BuyStaminaCost[1] / 2 : BuyStaminaCost[n]; }
constexpr int64_t skillPointPrice(int64_t n) { return (n + 1) / 2 * 50; }
constexpr int64_t moneyForGold(int64_t roleLevel) { return 40000 + 500 * roleLevel; }

// Gold coins for paid renewal n of the shops 3 to 7: 200 at first, doubled by each renewal up to the fifth and by the
// bands of the role level. One mine key pays the first up to role level 30. Shop 2 takes one diamond.
constexpr int64_t RefreshShopCost(int shop, int64_t renewal, int64_t roleLevel) {
    if (shop == 2) return 1;
    int band = roleLevel <= 10 ? 0 : roleLevel <= 30 ? 1 : roleLevel <= 60 ? 2 : 3;
    return int64_t(200) << (std::clamp<int64_t>(renewal, 1, 5) - 1 + band);
}

// Shops 1 to 7; empty for any other.
constexpr const char* ShopInfo(int shop) {
    constexpr std::array<const char*, 7> NAMES{"武将商店", "宝物商店", "初级商店", "高级商店",
                                               "荣誉商店", "军团商店", "异界商店"};
    return shop >= 1 && shop <= 7 ? NAMES[size_t(shop - 1)] : "";
}
// The picture of a place that gives things, for the list of an item's sources.
constexpr const char* SystemIcon(std::string_view place) {
    return place == "商店"       ? "SMGUI18_43.png"
           : place == "试炼台"   ? "SMGUI18_44.png"
           : place == "挑战塔"   ? "SMGUI18_45.png"
           : place == "远征"     ? "SMGUI18_46.png"
           : place == "每日任务" ? "SMGUI18_47.png"
                                 : "SMGUI18_48.png";
}
// The tab of the currency-shop screen that shows a shop.
constexpr int ShopIDMap(int shop) { return shop >= 3 && shop <= 7 ? shop - 2 : 3; }

// Valuables that the older shop offers to buy.
constexpr std::array<int, 3> SaleGoodsIDTable{540001, 540002, 540003};
// Potions of the older bottle list; the request names the row.
constexpr std::array<int, 3> StaminaBottleIDTable{540005, 540006, 540007};
