// The possible rewards of the town's silver, gold and mystery chests.
#pragma once

// The package with the rewards of each chest: 4011 silver, 4012 gold, 4012 + n mystery chest n, from 1 to 5.
constexpr int MYSTERY_CHESTS = 5;
constexpr int64_t SILVER_CHEST = 4011, GOLD_CHEST = 4012;
constexpr int64_t mysteryChest(int64_t n) { return GOLD_CHEST + std::clamp<int64_t>(n, 1, MYSTERY_CHESTS); }

constexpr int64_t MYSTERY_CHEST_IDS = 110100;  // the timed event of a mystery chest holds this plus the chest's number

// The prices of draws from the chests: silver draws cost gold coins, all others diamonds.
constexpr int64_t SILVER_DRAW = 20000, GOLD_DRAW = 288, TEN_GOLD_DRAWS = 2500, MYSTERY_DRAW = 350;
constexpr int64_t FREE_SILVER_DRAWS = 5;  // free silver draws per day
constexpr int64_t TEN_DRAWS_COUNTED = 9;  // ten-fold draws from the gold chest are counted up to this number
constexpr int64_t manySilverDraws(int64_t roleLevel) { return roleLevel >= 60 ? 50 : 10; }

struct ChestContents {
    std::vector<int> card, item;  // ids of heroes; ids of goods, where 0 means gold coins
};
// Returns the contents of a chest's package in their order.
ChestContents LuckyDrawTab(int64_t package);
