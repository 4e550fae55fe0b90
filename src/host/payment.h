// Payments for things that cost money.
//
// A desktop has no real payments. A sheet over the game takes the price from the player's pocket money, which isn't
// real. It can't be confirmed if the pocket money is too little.
#pragma once

struct Payment {
    std::string productId, name, description;
    double price = 0;                    // the price in yuan
    std::string account;                 // the buyer's account; the receipt is valid only for this account
    int64_t (*pocketMoney)() = nullptr;  // returns the player's present pocket money in fen
};

// The result of a cancelled payment, instead of a receipt.
inline const std::string PAYMENT_CANCELLED = "-2";

std::string yuanText(double price);  // a price as text, such as "¥6.00"
constexpr int64_t fenOf(double yuan) { return int64_t(yuan * 100 + .5); }

void startPayment(const Payment& payment, std::function<void(const std::string& receipt)> done);

std::string receiptFor(const Payment& payment);  // returns the receipt of a confirmed payment

struct PaidProduct {
    std::string id;
    int64_t fen;  // the price in fen; 0 in receipts from before there was pocket money
};
// Returns the product of a receipt. None if the signature is invalid or the receipt belongs to another account.
std::optional<PaidProduct> receiptProduct(const std::string& receipt, const std::string& account);
