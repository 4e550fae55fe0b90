// How a purchase for real money begins, and what becomes of one that still waits for the server.
#pragma once

// Starts a purchase, unless one still waits for the server.
void RechargeOrBuyMontyCard(int64_t row, const std::string& buyType = "buy");

enum ReceiptState {
    RECEIPT_WAITS = 0,    // the player has been asked to let it be sent again
    RECEIPT_DAMAGED = 1,  // only records that can't be read were there
    RECEIPT_NONE = 2,
};
ReceiptState checkLocalReceipt();
