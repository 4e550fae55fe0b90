// The stock of the seven numbered shops as the client knows it, and the currencies that their offers cost.
#pragma once

#include "engine/node.h"
#include "runtime/repository.h"

// By the code of an offer's currency.
int64_t balanceOf(int currency);
std::string inCurrency(int currency, const std::string& amount);  // rich text, with its icon
std::string shortfallOf(int currency);                            // "荣誉币不足"

Row<ShopRow> headRowOf(int shop);
int64_t stockEventOf(int shop);
int64_t renewalIntervalOf(int shop);
int64_t paidRenewalPrice(int shop);  // diamonds in the shops 1 and 2, else gold coins

struct ShopOffer {
    int64_t place;  // its timed event
    ShopRow row;
    bool sold;

    bool isFree() const;
    void showOn(Node& node) const;      // members `plate`, `name`, `price`
    void showInList(Node& cell) const;  // which has them twice, below `offer` and `soldOut`
};
std::vector<ShopOffer> offersOf(int shop);
