// The older chests: what a draw of the silver, the gold or a mystery chest can give.
#pragma once

// The package that a chest draws from: 4011 silver, 4012 gold, 4012 + n mystery chest n, 1 to 5.
constexpr int MYSTERY_CHESTS = 5;
constexpr int64_t SILVER_CHEST = 4011, GOLD_CHEST = 4012;
constexpr int64_t mysteryChest(int64_t n) { return GOLD_CHEST + std::clamp<int64_t>(n, 1, MYSTERY_CHESTS); }

struct ChestContents {
    std::vector<int> card, item;  // heroes; goods, 0 for gold coins
};
// What the chest's package holds, in its order.
ChestContents LuckyDrawTab(int64_t package);
