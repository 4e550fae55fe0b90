// Buying for real money: diamonds and month cards of the recharge table.
//
//   RechargeOrBuyMontyCard(row) → the server names the payment → the device's shop takes it → buyIAPCallback keeps the
//   receipt and sends `Buy` → the server's answer credits the row and lets the receipt go.
//
// Receipts, order ids and payment details are never logged.
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

// The number of the order that was started last; "-1" before the first one.
extern std::string TDOurOrderId;

std::string newOrderId();
// Asks the server how a product of the shop is paid.
void GetTodayRevenuePayType(const std::string& productId, std::function<void(const Value& payment)> answered);
// Reports a step of a purchase, by the row's name.
void countPurchase(const std::string& event, int64_t row);

// How a payment was made.
enum PayType {
    PAY_APP_STORE = 1,
    PAY_ALIPAY_IOS = 2,
    PAY_WECHAT_IOS = 3,
    PAY_ALIPAY = 4,
    PAY_OSTREL = 5,
    PAY_IPAY = 6,
    PAY_WECHAT = 9,
};
// Whether a channel's players may pay through the aggregator instead of the app store.
bool offersAggregator(int64_t channel);

// The device's shop reports here: a receipt, or "-1" to "-5" for a payment that failed.
void buyIAPCallback(const std::string& receipt, const std::string& productId, int64_t payType);

// Asks the server to credit an order; `quietly` lets the player go on meanwhile.
void Buy(int64_t row, Value order, bool quietly = false);
// Told when it has.
inline Slot<int64_t, Value> handleBuy, handleBuy1, handleBuy7120;

std::string purchaseText(const Value& answer);  // what he is told then

// Whether a row still gives what it gives only once.
bool isFirstPurchase(int64_t row);

// Days left on the two month cards.
std::array<int64_t, 2> GetMonthCardCount();

// The digest that goes with a receipt: of its pieces' digests.
std::string receiptDigest(const std::string& receipt);

void loadRecharge();
