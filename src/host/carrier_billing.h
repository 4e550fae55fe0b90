// Small payments that a carrier or the publishing platform collects. A desktop plays each of them on its payment sheet,
// and reports the outcome in that service's own form.
#pragma once

enum Biller { BILLER_PLATFORM, BILLER_UNICOM, BILLER_TELECOM };

struct CarrierBill {
    Biller biller = BILLER_PLATFORM;
    std::string payId;    // the platform's name for the product
    std::string payCode;  // the carrier's. Where the player has chosen, the platform gets "true" for the wallet instead
    std::string mmCode, name;
    double price = 0;  // yuan
    std::string order, account;
    int64_t (*pocketMoney)() = nullptr;  // as a `Payment` has it
};

struct BillOutcome {
    int status = 0;       // of a success: 0 from the platform, 1 from a carrier
    std::string text;     // the platform's order as a flat object, or ends with the code that the carrier has charged
    std::string receipt;  // for the server; see `receiptProduct`
};

void cBuyTheDiamond(const CarrierBill& bill, std::function<void(const BillOutcome&)> done);
