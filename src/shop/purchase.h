// Starts purchases of the recharge screen, and handles payments that still wait for the server.
#pragma once

// Starts a purchase, unless an earlier payment still waits for the server.
void RechargeOrBuyMontyCard(int64_t row, const std::string& buyType = "buy");

enum ReceiptState {
    RECEIPT_WAITS = 0,    // the player was asked whether to send the receipt again
    RECEIPT_DAMAGED = 1,  // all stored receipts were damaged
    RECEIPT_NONE = 2,
};
ReceiptState checkLocalReceipt();
