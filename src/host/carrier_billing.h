// Small payments through a phone carrier or the publishing platform. A desktop shows its own payment sheet instead, and
// reports the result in the form of that service.
#pragma once

enum Biller { BILLER_PLATFORM, BILLER_UNICOM, BILLER_TELECOM };

struct CarrierBill {
    Biller biller = BILLER_PLATFORM;
    std::string payId;  // the product's name at the platform
    // The product's code at the carrier; for the platform "true" if the player pays with the wallet.
    std::string payCode;
    std::string mmCode, name;
    double price = 0;  // the price in yuan
    std::string order, account;
    int64_t (*pocketMoney)() = nullptr;  // returns the player's pocket money, as in `Payment`
};

struct BillOutcome {
    int status = 0;  // the payment's result; after a success it is 0 from the platform and 1 from a carrier
    // The order: a flat JSON object from the platform, or a text from a carrier that ends with the carrier's product
    // code.
    std::string text;
    std::string receipt;  // the receipt for the server; see `receiptProduct`
};

void cBuyTheDiamond(const CarrierBill& bill, std::function<void(const BillOutcome&)> done);
