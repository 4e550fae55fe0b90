// Payments that have succeeded and wait for the server's word. Each is kept on the device first, so that nothing that
// was paid for is lost when the game ends or the connection breaks.
#pragma once

struct PendingReceipt {
    int64_t row = 0, payType = 0, channel = 0;
    std::string orderId, receipt;
};

void keepReceipt(const PendingReceipt& receipt);
bool hasReceipts();  // also where none can be read
// The oldest one. Records that can't be read are dropped, one by one.
std::optional<PendingReceipt> oldestReceipt();
// Where the one with that `receiptDigest` stands, counted from 1; 0 for none.
int64_t positionOfReceipt(const std::string& digest);
// Removes the one at a position.
void resetReceipt(int64_t position);

// Asks the server again to credit it.
void resendReceipt(const PendingReceipt& receipt, bool quietly = false);
void resendReceiptQuietly();  // the oldest one, if any, without the wait
