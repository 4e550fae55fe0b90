// Paying for the small products of the match-3 mode. The receipt goes to the server first; then the product's own
// operation asks for what was paid for, and its slot hears of it. A desktop has no SIM card, so no carrier is billed.
#pragma once

namespace puzzle {

// Opens the choice of the way to pay. The tag tells apart what one product stands for.
void buyTheDiamond(int product, const std::string& tag = "");
// Sends the orders again that were paid for when the connection broke or the game ended.
void repeatPaidOrders();

void loadCarrierPayment();

}  // namespace puzzle
