// What shops and stores ask about goods: limits and offers, currencies, frames.
#pragma once

constexpr bool isPackageWithDataId(int64_t id) { return id / 100000 == 1300; }
constexpr bool isLimitTimeDiscountWithDataId(int64_t id) { return id / 100000 == 1400; }

// ---- The puzzle mode's mall

// A prop or key in the bag, as its lists show it.
struct PackageData {
    int64_t DataId = 0, Count = 0;
    std::string Name, Note, Icon;
    int Type = 0;
    int ID = 0;                       // the mall row that sells it; 0 for none
    std::optional<bool> IsUseInGame;  // as that row says
};
std::optional<PackageData> getCommonPackageDataWithID(int64_t id);

constexpr int64_t NO_LIMIT = -1, SOLD_OUT = -2;
// Purchases that are left at the limited price, or one of the two above.
int64_t getRemainLimitCount(int64_t id);
int64_t getRemainLimitTime(int64_t id);  // seconds that its timed sale still runs; -1 for none

// ---- Shops

// By an offer's currency: 0 gold coins, 1 diamonds, 2 arena, 3 expedition and 4 union coins. 0 and "" for any other.
int64_t getShopCoinNum(int currency);
std::string getShopCoinTypeSpriteFrame(int currency);
std::string getGui2003CoinTypeSpriteFrame(int currency);  // also 5, trial coins, and 6, the points of the chests
inline std::string getSpecialShopCoinTypeSpriteFrame() { return getGui2003CoinTypeSpriteFrame(6); }

std::vector<int64_t> GetSaleGoodsIDTable();  // the valuables that the player could sell
constexpr bool CheckShopIsOpen(int) { return true; }
bool CheckShopIsHaveGoodsID(int shop, int64_t goods);  // in a place that isn't sold out

struct DiscountRow {
    bool open = false;  // at the player's level
    int index = 0;      // 0 where no row offers the goods
};
DiscountRow CheckDiscountShopIsHaveGoodsID(int64_t goods);

struct Purchases {
    int64_t left = 0, next = 0;  // `next` counts from 1; both 0 for an unknown row
    bool operator==(const Purchases&) const = default;
};
Purchases GetDiscountShopBuyCountByIndex(int64_t row);
Purchases GetFestShopBuyCountByIndex(int64_t row);
