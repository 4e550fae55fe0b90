// The mall of the match-3 mode: its rows, and the data that stores show for each of them.
#pragma once

#include "runtime/reward_table.h"

enum MallMoney { MALL_TYPE_GOLD = 1, MALL_TYPE_MONEY = 2 };  // the currencies of the mall: diamonds and coins
constexpr int MONEY_GOLD = MALL_TYPE_GOLD, MONEY_MONEY = MALL_TYPE_MONEY;

struct MallRow {
    int ID, ItemId, Count;
    MallMoney MoneyType;
    int Price, DiscountPrice;   // the list price, and the price that is charged while no limited offer runs
    std::string Discount;       // picture of the badge; "" for none
    int LimitPrice, LimitTime;  // price of the limited offer, -1 for none, and how many purchases it allows
    // Says how the offer continues after the player has used up its limited number of purchases. True removes the row
    // from sale, false charges `DiscountPrice`.
    bool IsLimitBuyCount;
    std::string LimitPic;
    int Pos;  // position in the store; -1 hides the row
    bool HotSale;
    int ActivityFlag;
    bool IsUseInGame;
    std::string StartTime;
    int EndTime;  // number of days that a limited pack is sold; -1 for no limit

    int singlePrice() const { return (Price + Count - 1) / Count; }  // price of a single piece of the bundle
};
extern const std::vector<MallRow> MallConfig;  // the row at index i has the `ID` i + 1

// A row of the mall with the data of its item.
struct BillingData : MallRow {
    std::string Name, Note, Icon;
    int Type = 0;
    bool IsShowProduce = false;
};

int getIDWithDataId(int item);  // the first row that sells the item; 0 if there is none
// Returns the data for a row of the mall. Returns nothing if the row doesn't exist, or if its item has no record, which
// is logged.
std::optional<BillingData> getCommonBillingDataWithID(int id, const std::vector<MallRow>& table = MallConfig);
std::vector<BillingData> getAllBillingData();         // the data of all rows in the store
std::vector<BillingData> getAllBillingPackageData();  // the data of all packages
// The data of limited packs that can be bought now. `remaining` returns the seconds that are left for a row.
std::vector<BillingData> getAllBillingLimitTimeDiscountPackageData(const std::function<int64_t(int mallId)>& remaining);

inline constexpr RewardTable PackageConfig{"PackageConfig"};        // contents of packages, by the package's item id
inline constexpr RewardTable GiftPackage{"GiftPackage"};            // contents of gift packs, with their diamond prices
inline constexpr RewardTable GameSuperPackage{"GameSuperPackage"};  // rewards for buying a prop, by the prop's id

constexpr int FULL_ENERGY_PRICE = 120;  // the price of full energy in the store, in a level and in the energy window

// Props that players can buy during a level.
struct InGameItem {
    int item;
    const char* name;
    int price;  // the prop's price in diamonds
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
// The three offers for a player's first purchase. `FirstChargePackage` only contains the free welcome gift.
enum { FIRST_CHARGE_WELCOME = 1, FIRST_CHARGE_PASS, FIRST_CHARGE_ONE_DAY };
inline const std::vector<FirstChargeRow> FirstChargePackage{{-1, 10, 0, 0, 0, {{110000009, 2}}}};

// Gifts that mails refer to by their id.
struct GiftRow {
    int id;
    const char *title, *content;
    std::vector<Reward> rewards;
};
extern const std::vector<GiftRow> GiftIDConfig;
const GiftRow* giftWithId(int64_t id);
