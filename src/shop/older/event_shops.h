// Offers of the town's discount shop and of the festival shop.
#pragma once

#include "runtime/reward_table.h"

struct DiscountOffer {
    int index;           // by which server and timed events know it; gaps are allowed
    int propID;          // goods
    int openLv, cdType;  // role level from which it is listed; 2: a limited offer
    int flag;            // place in the list
    // By purchase, from the first on; past the end the last entry serves.
    std::vector<int> num, numDiscount;                // pieces, and tenths of the former price, 10 for none
    std::vector<int> numOriginalPrice, numCurrPrice;  // diamonds
    std::vector<int> freeNum;                         // pieces of a free claim; empty: there is none
};
extern const std::vector<DiscountOffer> DiscountShopData;
const DiscountOffer* discountOffer(int64_t index);  // none for an unknown one

// Paid with goods 540008. Row i has the number i + 1.
struct FestOffer {
    Reward sold;
    std::vector<int> numCurrPrice;  // by today's purchase
    int maxCount, openLv, flag;     // purchases a day, role level, place in the list
};
extern const std::vector<FestOffer> FestShopData;

// Experience goods, which the older level screen sells when they run out.
struct ExperienceOffer {
    int64_t roleLevel, diamonds;
};
const ExperienceOffer* experienceOffer(int64_t goods);  // none for other goods

// The entry of a list that counts purchases.
inline int forPurchase(const std::vector<int>& list, int64_t purchase) {
    return list.empty() ? 0 : list[size_t(std::clamp<int64_t>(purchase, 1, int64_t(list.size())) - 1)];
}
