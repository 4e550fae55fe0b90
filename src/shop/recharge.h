// Purchases of the recharge screen: diamonds and month cards.
//
// A purchase takes these steps: RechargeOrBuyMontyCard(row) asks the server for the product's id and price. The
// device's shop takes the money. buyIAPCallback stores the receipt and sends `Buy`. The server credits the purchase,
// and the receipt is deleted.
//
// Receipts, order ids and payment details are never logged.
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

// The number of the latest order; "-1" before the first one.
extern std::string TDOurOrderId;

// Returns an id for a new order. It contains only a digest of the device's id, because whoever reads that id can log in
// as this player.
std::string newOrderId();
// Asks the server how a product is paid.
void GetTodayRevenuePayType(const std::string& productId, std::function<void(const Value& payment)> answered);
// Reports a step of a purchase to the statistics, with the name of the product in this row of the recharge table.
void countPurchase(const std::string& event, int64_t row);

// The service that took a payment.
enum PayType {
    PAY_APP_STORE = 1,
    PAY_ALIPAY_IOS = 2,
    PAY_WECHAT_IOS = 3,
    PAY_ALIPAY = 4,
    PAY_OSTREL = 5,
    PAY_IPAY = 6,
    PAY_WECHAT = 9,
};
// True if players of a channel may pay through the aggregator instead of the app store.
bool offersAggregator(int64_t channel);

// Called by the device's shop with a receipt, or with "-1" to "-5" if the payment has failed.
void buyIAPCallback(const std::string& receipt, const std::string& productId, int64_t payType);

// Asks the server to credit an order. `quietly` doesn't block the player meanwhile.
void Buy(int64_t row, Value order, bool quietly = false);
// Result codes of refused orders.
enum OrderRefusal { ALREADY_CREDITED = 2, RECEIPT_INVALID, ORDER_WRONG, VERIFICATION_TIMED_OUT = 100 };
// Called when the server has credited an order.
inline Slot<int64_t, Value> handleBuy, handleBuy1, handleBuy7120;

std::string purchaseText(const Value& answer);  // the message for the player after a purchase

// True if the product in this row of the recharge table still includes the bonus for the first purchase.
bool isFirstPurchase(int64_t row);

// The remaining days of the two month cards.
std::array<int64_t, 2> GetMonthCardCount();

// A digest of a receipt, computed from the digests of its parts.
std::string receiptDigest(const std::string& receipt);

void loadRecharge();
