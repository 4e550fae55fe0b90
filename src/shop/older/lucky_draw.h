// The older chests: what a draw of the silver, the gold or a mystery chest can give.
#pragma once

// The package that a chest draws from: 4011 silver, 4012 gold, 4012 + n mystery chest n, 1 to 5.
constexpr int MYSTERY_CHESTS = 5;
constexpr int64_t SILVER_CHEST = 4011, GOLD_CHEST = 4012;
constexpr int64_t mysteryChest(int64_t n) { return GOLD_CHEST + std::clamp<int64_t>(n, 1, MYSTERY_CHESTS); }

constexpr int64_t MYSTERY_CHEST_IDS = 110100;  // the timed event of chest n holds this plus n

// Silver draws cost gold coins, all others diamonds.
constexpr int64_t SILVER_DRAW = 20000, GOLD_DRAW = 288, TEN_GOLD_DRAWS = 2500, MYSTERY_DRAW = 350;
constexpr int64_t FREE_SILVER_DRAWS = 5;  // a day
constexpr int64_t TEN_DRAWS_COUNTED = 9;  // the count of the gold chest's ten-draws stops here
constexpr int64_t manySilverDraws(int64_t roleLevel) { return roleLevel >= 60 ? 50 : 10; }

struct ChestContents {
    std::vector<int> card, item;  // heroes; goods, 0 for gold coins
};
// What the chest's package holds, in its order.
ChestContents LuckyDrawTab(int64_t package);
