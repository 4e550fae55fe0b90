// The payment services, and the window in which the player chooses one. On a desktop each service opens the device's
// payment sheet. All of them report to `buyIAPCallback`.
#pragma once

#include "engine/layout.h"
#include "engine/ref.h"
#include "runtime/declared.h"

void buyTypeostrel(const std::string& productId, double price, const std::string& name, const std::string& description);
void buyTypeAndriodAlipay(const std::string& productId, double price, const std::string& name,
                          const std::string& description = "");

// Stores the details of the product that the player buys. The app store, Alipay on iOS and the aggregator read them
// when the payment begins.
void setQJPayProductInfo(const std::string& productId, const std::string& subject, const std::string& description,
                         double price, double discount);
void buyIAP(const std::string& storeProductId);

// The text that a payment service shows below the product: a description and the player's server.
std::string payDescription(const std::string& body);

struct PayPicker {
    Ref<Layout> gamelayer;
    std::string productID;  // id of the product, set by the caller before the window opens
    std::string productName;
    double price = 0;
};
inline Declared<PayPicker> zfbTable;

enum PickerMode {
    PICK_STORE = 1,
    PICK_DISCOUNT_OR_STORE = 2,
    PICK_DISCOUNT_OR_WECHAT = 3,
    PICK_ALIPAY = 4,
    PICK_AGGREGATOR_OR_STORE = 8,
};
// Opens the window in which the player chooses a payment service. `discount` is the percentage of the price that Alipay
// charges on iOS.
void zfbinit(PickerMode mode, const std::string& productName, double price, int discount = 100);
void removezfbView();
