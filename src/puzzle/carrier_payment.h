// Paying for the small products of the match-3 mode. The receipt goes to the server first; then the product's own
// operation asks for what was paid for, and its slot hears of it.
#pragma once

#include "host/carrier_billing.h"

namespace puzzle {

// Starts the payment, on the default channel after the choice of a way to pay. The tag tells apart what one product
// stands for, and `name` says what is sold where the product alone would say something else.
void buyTheDiamond(int product, const std::string& tag = "", const std::string& name = "");
std::string priceOfProduct(int product);  // "¥6.00"
int productOfMallRow(int64_t mallRow);    // that sells one piece of it; -1 for none
// Sends the orders again that were paid for when the connection broke or the game ended.
void repeatPaidOrders();

// Who collects a product's price, and by which codes; without order and account.
CarrierBill billFor(int product, const std::string& channel, int simState);

void loadCarrierPayment();

}  // namespace puzzle
