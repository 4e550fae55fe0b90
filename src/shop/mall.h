// The puzzle mode's mall: its rows, and the record that stores show for each.
#pragma once

#include "runtime/reward_table.h"

enum MallMoney { MALL_TYPE_GOLD = 1, MALL_TYPE_MONEY = 2 };  // diamonds, coins
constexpr int MONEY_GOLD = MALL_TYPE_GOLD, MONEY_MONEY = MALL_TYPE_MONEY;

struct MallRow {
    int ID, ItemId, Count;
    MallMoney MoneyType;
    int Price, DiscountPrice;   // list price; what is charged when no limited offer runs
    std::string Discount;       // badge picture, "" none
    int LimitPrice, LimitTime;  // price of the limited offer (-1 none), and how many purchases it allows
    bool
        IsLimitBuyCount;  // once they are used up the row can't be bought any more; else it falls back to DiscountPrice
    std::string LimitPic;
    int Pos;  // place in the store, -1 keeps it out
    bool HotSale;
    int ActivityFlag;
    bool IsUseInGame;
    std::string StartTime;
    int EndTime;  // days that a limited pack is on offer, -1 none

    int singlePrice() const { return (Price + Count - 1) / Count; }  // of one piece out of the bundle
};
extern const std::vector<MallRow> MallConfig;  // row i has the `ID` i + 1

// A mall row with its item's record.
struct BillingData : MallRow {
    std::string Name, Note, Icon;
    int Type = 0;
    bool IsShowProduce = false;
};

int getIDWithDataId(int item);  // the first row that sells the item; 0 for none
// None for an unknown row, and, with a log line, where the item has no record.
std::optional<BillingData> getCommonBillingDataWithID(int id, const std::vector<MallRow>& table = MallConfig);
std::vector<BillingData> getAllBillingData();         // of the store's rows
std::vector<BillingData> getAllBillingPackageData();  // of packages
// Of limited packs whose offer runs: `remaining` tells the seconds left of a mall row's.
std::vector<BillingData> getAllBillingLimitTimeDiscountPackageData(const std::function<int64_t(int mallId)>& remaining);

inline constexpr RewardTable PackageConfig{"PackageConfig"};  // needs: the package's item; rewards: what it holds
inline constexpr RewardTable GiftPackage{"GiftPackage"};      // needs: the pack, its price in diamonds where it has one
inline constexpr RewardTable GameSuperPackage{"GameSuperPackage"};  // needs: the prop; rewards: what buying it gives

constexpr int FULL_ENERGY_PRICE = 120;  // the same in the store, in a level and in the window for energy

// Props bought inside a level.
struct InGameItem {
    int item;
    const char* name;
    int price;  // diamonds
};
constexpr std::array<InGameItem, 8> InGameItemConfig{{{110000001, "+时间15S", 46},
                                                      {110000002, "刷新", 33},
                                                      {110000003, "飞碟", 43},
                                                      {110000005, "魔法棒", 98},
                                                      {110000006, "任意门", 96},
                                                      {110000007, "步数+5", 66},
                                                      {110000010, "充满能量", FULL_ENERGY_PRICE},
                                                      {110000011, "能量魔方", 105}}};

struct FirstChargeRow {
    int ShangPingId, baseGold, costRMB, dailyGold, giftGold;
    std::vector<Reward> items;
};
// Of the three first offers only the free welcome has a row.
enum { FIRST_CHARGE_WELCOME = 1, FIRST_CHARGE_PASS, FIRST_CHARGE_ONE_DAY };
inline const std::vector<FirstChargeRow> FirstChargePackage{{-1, 10, 0, 0, 0, {{110000009, 2}}}};

// Gifts that a mail names by id.
struct GiftRow {
    int id;
    const char *title, *content;
    std::vector<Reward> rewards;
};
extern const std::vector<GiftRow> GiftIDConfig;
const GiftRow* giftWithId(int64_t id);
