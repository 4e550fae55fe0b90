// Paying for the small products of the match-3 mode with real money. First the receipt goes to the server. Then the
// client requests the product that was paid for. The server's answer is handled like that of any other purchase.
#pragma once

#include "host/carrier_billing.h"

namespace puzzle {

// Pays for a product. On the default channel a window first asks how to pay. `tag` says which item is bought if
// several items share one product. `name` replaces the product's name on the bill.
void buyTheDiamond(int product, const std::string& tag = "", const std::string& name = "");
std::string priceOfProduct(int product);  // a product's price as text, such as "零花钱¥6.00"
// Returns the product by which one piece of a store item is sold for real money, or −1 if there is none. `mallRow` is
// the item's row in the store's table.
int productOfMallRow(int64_t mallRow);
// Sends paid orders to the server again, after the connection broke or the game ended before they were settled.
void repeatPaidOrders();

// The bill for a product: who collects the price, and by which codes. The order and the account aren't filled in yet.
CarrierBill billFor(int product, const std::string& channel, int simState);

void loadCarrierPayment();

}  // namespace puzzle
