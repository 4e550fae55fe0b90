// The offers of the town's discount shop and of the festival shop.
#pragma once

#include "runtime/reward_table.h"

struct DiscountOffer {
    int index;           // the number that server and timed events use for the offer; gaps are allowed
    int propID;          // id of the goods that are sold
    int openLv, cdType;  // the role level that shows the offer; a `cdType` of 2 marks a limited offer
    int flag;            // position of the offer in the shop's list
    // The following lists have one entry per purchase; further purchases use the last entry.
    // Number of pieces, and the discount as tenths of the former price, where 10 means none.
    std::vector<int> num, numDiscount;
    std::vector<int> numOriginalPrice, numCurrPrice;  // former and current price in diamonds
    std::vector<int> freeNum;  // number of pieces that can be claimed for free; empty if there are none
};
extern const std::vector<DiscountOffer> DiscountShopData;
const DiscountOffer* discountOffer(int64_t index);  // returns null for an unknown offer

// An offer of the festival shop, which is paid with festival coins (goods 540008). The offer at index i has the number
// i + 1.
struct FestOffer {
    Reward sold;
    std::vector<int> numCurrPrice;  // price, by how often the offer was bought today
    int maxCount, openLv, flag;     // the offer's purchases per day, role level, place in the list
};
extern const std::vector<FestOffer> FestShopData;

// Experience items, which the town's level screen sells when the player has none left.
struct ExperienceOffer {
    int64_t roleLevel, diamonds;
};
const ExperienceOffer* experienceOffer(int64_t goods);  // returns null for goods that aren't experience items

// Returns the entry for the nth purchase from one of an offer's lists, such as its prices.
inline int forPurchase(const std::vector<int>& list, int64_t purchase) {
    return list.empty() ? 0 : list[size_t(std::clamp<int64_t>(purchase, 1, int64_t(list.size())) - 1)];
}
