// Queries about goods for shops: limits, offers, currencies and pictures.
#pragma once

constexpr bool isPackageWithDataId(int64_t id) { return id / 100000 == 1300; }
constexpr bool isLimitTimeDiscountWithDataId(int64_t id) { return id / 100000 == 1400; }

// ---- The mall of the match-3 mode

// A prop or key in the bag, with the data that lists show.
struct PackageData {
    int64_t DataId = 0, Count = 0;
    std::string Name, Note, Icon;
    int Type = 0;
    int ID = 0;                       // the row of the mall that sells the item; 0 for none
    std::optional<bool> IsUseInGame;  // the value of `IsUseInGame` in the mall's row
};
std::optional<PackageData> getCommonPackageDataWithID(int64_t id);

constexpr int64_t NO_LIMIT = -1, SOLD_OUT = -2;
// Returns how many more of these goods the player can buy at the limited price, or NO_LIMIT or SOLD_OUT.
int64_t getRemainLimitCount(int64_t id);
int64_t getRemainLimitTime(int64_t id);  // remaining seconds of the goods' limited offer; -1 for none

// ---- Currencies and offers of the shops

// The player's balance of a currency, and its picture. Currencies are 0 gold coins, 1 diamonds, 2 arena coins, 3
// expedition coins and 4 union coins. Any other number gives 0 and "".
int64_t getShopCoinNum(int currency);
std::string getShopCoinTypeSpriteFrame(int currency);
// The picture of a currency; this function also knows 5, trial coins, and 6, points from chests.
std::string getGui2003CoinTypeSpriteFrame(int currency);
inline std::string getSpecialShopCoinTypeSpriteFrame() { return getGui2003CoinTypeSpriteFrame(6); }

std::vector<int64_t> GetSaleGoodsIDTable();  // valuables that the player can sell
constexpr bool CheckShopIsOpen(int) { return true; }
bool CheckShopIsHaveGoodsID(int shop, int64_t goods);  // true if the shop has the goods in an offer that isn't sold out

struct DiscountRow {
    bool open = false;  // whether the offer is open at the player's level
    int index = 0;      // number of the offer; 0 if the discount shop doesn't sell the goods
};
DiscountRow CheckDiscountShopIsHaveGoodsID(int64_t goods);

struct Purchases {
    // `left` is how often the player can still buy the offer, and `next` the number of the next purchase, from 1. Both
    // are 0 for an unknown row.
    int64_t left = 0, next = 0;
    bool operator==(const Purchases&) const = default;
};
Purchases GetDiscountShopBuyCountByIndex(int64_t row);
Purchases GetFestShopBuyCountByIndex(int64_t row);
