// What is sold for money: month cards, diamonds, and the currency packs of the puzzle mode.
#pragma once

#include "runtime/reward_table.h"

struct RechargeRow {
    const char *ProductID, *FRProductID;  // ids in the store; the second for the first purchase, "" none
    const char* Name;
    int Price;  // yuan
    const char *Pic, *Content, *FRContent;
    int flag;  // place in the list
    bool IsSpecial;
    int addGold, extGold, extFRGold;  // diamonds, more on top, more on top of the first purchase
};
// Rows 1 and 2 are the diamond and the supreme month card, 30 days each. Row 10 shows once row 8 was bought.
extern const std::array<RechargeRow, 10> RECHARGE_ROWS;
const RechargeRow* RechargeInfo(int64_t row);       // from 1; none outside
int64_t rechargeRowOf(std::string_view productId);  // -1 for none

constexpr std::array<int, 2> MONTH_CARD_GOLD{100, 200};  // diamonds a day
constexpr int MONTH_CARD_DAYS = 30;
// Each day since the last claim has taken one of a card's `days`; today's can still be claimed.
int64_t monthCardDaysLeft(int64_t days, int64_t claimed, int64_t now);

inline constexpr RewardTable FirstRechargeGift{"FirstRechargeGift"};
inline constexpr RewardTable ChargeCumulationRewardTab{"ChargeCumulationRewardTab"};

struct CurrencyPack {
    int amount, cost;
};
constexpr std::array<CurrencyPack, 8> GoldTable{
    {{1380, 120}, {680, 60}, {270, 25}, {126, 12}, {62, 6}, {20, 2}, {212, 20}, {158, 15}}};  // diamonds for yuan
constexpr std::array<CurrencyPack, 6> MoneyTable{
    {{150000, 180}, {24000, 30}, {60000, 500}, {10000, 100}, {4500, 50}, {800, 10}}};  // coins for diamonds
