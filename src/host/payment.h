// Payments for things that are sold for money.
//
// A desktop has no shop of its own. A sheet over the game takes the price from the player's pocket money, which isn't
// real, and offers nothing that is dearer.
#pragma once

struct Payment {
    std::string productId, name, description;
    double price = 0;                    // yuan
    std::string account;                 // who buys: the receipt counts for him alone
    int64_t (*pocketMoney)() = nullptr;  // what he has this moment, in fen
};

// What a payment ends with instead of a receipt.
inline const std::string PAYMENT_CANCELLED = "-2";

std::string yuanText(double price);  // "¥6.00"
constexpr int64_t fenOf(double yuan) { return int64_t(yuan * 100 + .5); }

void startPayment(const Payment& payment, std::function<void(const std::string& receipt)> done);

std::string receiptFor(const Payment& payment);  // as a confirmed payment ends with

struct PaidProduct {
    std::string id;
    int64_t fen;  // 0 in a receipt from before pocket money
};
// What a receipt of this shop is for. None for one that the shop has not written, or for another account.
std::optional<PaidProduct> receiptProduct(const std::string& receipt, const std::string& account);
