// The stock of the seven numbered shops as the client knows it, and the currencies of their offers.
#pragma once

#include "engine/node.h"
#include "runtime/repository.h"

// ---- Functions for an offer's currency
int64_t balanceOf(int currency);
std::string inCurrency(int currency, const std::string& amount);  // an amount as rich text with the currency's icon
std::string shortfallOf(int currency);  // says which currency the player lacks, such as "荣誉币不足"

Row<ShopRow> headRowOf(int shop);
int64_t stockEventOf(int shop);
int64_t renewalIntervalOf(int shop);
int64_t paidRenewalPrice(int shop);  // the price of new stock: diamonds in shops 1 and 2, otherwise gold coins

struct ShopOffer {
    int64_t place;  // id of the timed event that stores the offer
    ShopRow row;
    bool sold;

    bool isFree() const;
    bool isCurrent() const;         // false once the shop has got new stock
    void showOn(Node& node) const;  // shows the offer in the members `plate`, `name`, `price`
    // Shows the offer in a cell of a list. The cell has the members `plate`, `name` and `price` twice, below `offer`
    // and below `soldOut`.
    void showInList(Node& cell) const;
};
std::vector<ShopOffer> offersOf(int shop);
// Tells the player if the shop has got new stock since it had these offers. A question about paying for new stock may
// have been open meanwhile.
bool gotNewStock(const std::vector<ShopOffer>& offers);
