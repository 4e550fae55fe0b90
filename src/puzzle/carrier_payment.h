// Paying for the small products of the match-3 mode. First the receipt goes to the server. Then the client requests
// what was paid for, and that request's slot is called.
#pragma once

#include "host/carrier_billing.h"

namespace puzzle {

// Pays for a product. On the default channel a window first asks how to pay. `tag` tells apart the things that one
// product can stand for. `name` replaces the product's name on the bill.
void buyTheDiamond(int product, const std::string& tag = "", const std::string& name = "");
std::string priceOfProduct(int product);  // a product's price as text, such as "¥6.00"
// The product that sells one piece of the item in a row of the mall; −1 if there is none.
int productOfMallRow(int64_t mallRow);
// Sends paid orders to the server again, after the connection broke or the game ended before they were settled.
void repeatPaidOrders();

// The bill for a product: who collects the price, and by which codes. The order and the account aren't filled in yet.
CarrierBill billFor(int product, const std::string& channel, int simState);

void loadCarrierPayment();

}  // namespace puzzle
