// The shop's two chests. A key pays for one draw, a scroll for ten. Without them a draw costs diamonds.
#pragma once

struct ShopChest {
    int64_t package;  // the package that contains the possible rewards
    int64_t key, scroll, price, priceOfTen;
    bool givesPieces;

    constexpr int64_t passFor(int64_t draws) const { return draws == 1 ? key : scroll; }
    constexpr int64_t priceFor(int64_t draws) const { return draws == 1 ? price : priceOfTen; }
};

// The shop's two chests: the first contains heroes, the second equipment.
constexpr std::array<ShopChest, 2> SHOP_CHESTS{{
    {4001, 520019, 520021, 280, 2450, false},
    {4002, 520020, 520022, 200, 1760, true},
}};
