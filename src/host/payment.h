// Payments for things that are sold for money.
//
// A desktop has no shop of its own. A sheet over the game shows what would be paid, and says that nobody is charged;
// the player confirms it or turns away.
#pragma once

struct Payment {
    std::string productId, name, description;
    double price = 0;     // yuan
    std::string account;  // who buys: the receipt counts for him alone
};

// What a payment ends with instead of a receipt.
inline const std::string PAYMENT_CANCELLED = "-2";

std::string yuanText(double price);  // "¥6.00"

void startPayment(const Payment& payment, std::function<void(const std::string& receipt)> done);

// What a receipt of this shop is for. None for one that the shop has not written, or for another account.
std::optional<std::string> receiptProduct(const std::string& receipt, const std::string& account);
