// The products that cost money: month cards, diamonds, and the currency packs of the match-3 mode.
#pragma once

#include "runtime/reward_table.h"

struct RechargeRow {
    // The product's ids in the app store. The second one is used for the first purchase; "" if there is none.
    const char *ProductID, *FRProductID;
    const char* Name;
    int Price;  // the price in yuan
    const char *Pic, *Content, *FRContent;
    int flag;  // position of the product in the list
    bool IsSpecial;
    int addGold, extGold, extFRGold;  // diamonds, bonus diamonds, and further bonus diamonds for the first purchase
};
// Rows 1 and 2 are the two month cards, which last 30 days. Row 10 is only shown after row 8 was bought.
extern const std::array<RechargeRow, 10> RECHARGE_ROWS;
const RechargeRow* RechargeInfo(int64_t row);       // returns a row, counted from 1; null if it doesn't exist
int64_t rechargeRowOf(std::string_view productId);  // returns the product's row, or -1 if there is none

constexpr std::array<int, 2> MONTH_CARD_GOLD{100, 200};  // the diamonds that each month card pays a day
constexpr int MONTH_CARD_DAYS = 30;
// The remaining days of a month card. Each day since the last claim uses one of its `days`. Today's diamonds can still
// be claimed.
int64_t monthCardDaysLeft(int64_t days, int64_t claimed, int64_t now);
// True if a month card is valid at `moment`. Its last day doesn't end when the player claims its last diamonds.
bool monthCardIsValid(int64_t days, int64_t claimed, int64_t moment);

inline constexpr RewardTable FirstRechargeGift{"FirstRechargeGift"};
inline constexpr RewardTable ChargeCumulationRewardTab{"ChargeCumulationRewardTab"};

struct CurrencyPack {
    int amount, cost;
};
constexpr std::array<CurrencyPack, 8> GoldTable{
    // Diamonds, and their price in yuan.
    {{1380, 120}, {680, 60}, {270, 25}, {126, 12}, {62, 6}, {20, 2}, {212, 20}, {158, 15}}};
constexpr std::array<CurrencyPack, 6> MoneyTable{
    // Coins, and their price in diamonds.
    {{150000, 180}, {24000, 30}, {60000, 500}, {10000, 100}, {4500, 50}, {800, 10}}};
