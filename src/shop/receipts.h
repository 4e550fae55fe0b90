// Stores successful payments until the server has credited them. They are saved on the device first, so that no payment
// is lost when the game ends or the connection breaks.
#pragma once

struct PendingReceipt {
    int64_t row = 0, payType = 0, channel = 0;
    std::string orderId, receipt;
};

void keepReceipt(const PendingReceipt& receipt);
bool hasReceipts();  // true if receipts are stored, even if they can't be read
// Returns the oldest receipt. Records that can't be read are deleted one by one.
std::optional<PendingReceipt> oldestReceipt();
// Returns the position of the receipt with that `receiptDigest`, counted from 1; 0 if there is none.
int64_t positionOfReceipt(const std::string& digest);
// Removes the receipt at a position.
void resetReceipt(int64_t position);

// Asks the server again to credit a receipt.
void resendReceipt(const PendingReceipt& receipt, bool quietly = false);
void resendReceiptQuietly();  // sends the oldest receipt again, if there is one, without blocking the player
