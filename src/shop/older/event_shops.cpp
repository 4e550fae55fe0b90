#include "shop/older/event_shops.h"

// clang-format off
const std::vector<DiscountOffer> DiscountShopData{
    // Each row: index, goods, role level, kind, place in the shop, pieces, tenths of the old price that remain, old
    // price, new price, free pieces. Where other shops sell the goods for diamonds, the old price is theirs.
    {1,  520005, 9,  0, 1,  {20, 20, 20},   {4, 6, 10}, {35, 35, 35},       {14, 21, 35},     {3}},
    {2,  520002, 9,  0, 2,  {20, 20, 20},   {5, 6, 10}, {55, 55, 55},       {27, 33, 55},     {2}},
    {3,  520001, 12, 0, 3,  {20, 20, 20},   {5, 7, 10}, {70, 70, 70},       {35, 49, 70},     {}},
    {4,  520006, 15, 0, 4,  {10, 10, 10},   {5, 7, 10}, {55, 55, 55},       {27, 38, 55},     {}},
    {5,  520011, 20, 0, 5,  {10, 20, 20},   {4, 5, 7},  {100, 200, 200},    {40, 100, 140},   {}},
    {6,  520012, 25, 0, 6,  {10, 20, 20},   {4, 5, 7},  {120, 240, 240},    {48, 120, 168},   {}},
    {7,  520010, 20, 0, 7,  {20, 40},       {4, 6},     {80, 160},          {32, 96},         {}},
    {8,  520013, 30, 2, 8,  {5, 10, 10},    {5, 6, 10}, {90, 180, 180},     {45, 108, 180},   {}},
    {9,  540006, 9,  0, 9,  {2, 2, 4},      {5, 8, 8},  {60, 60, 120},      {30, 48, 96},     {}},
    {20, 530002, 40, 2, 10, {1, 1},         {5, 8},     {680, 680},         {340, 544},       {}},
    {21, 520019, 60, 2, 11, {1, 1, 1},      {7, 8, 10}, {220, 220, 220},    {154, 176, 220},  {}},
};

const std::vector<FestOffer> FestShopData{
    {{520002, 5},    {5, 10, 15},  3, 1,  1},
    {{520005, 10},   {5, 10, 20},  3, 1,  2},
    {{520001, 5},    {10, 20},     3, 1,  3},
    {{520006, 5},    {15, 30},     2, 1,  4},
    {{520013, 2},    {20, 40, 60}, 3, 10, 5},
    {{530026, 1},    {30, 60},     2, 10, 6},
    {{510059, 5},    {40, 60},     2, 10, 7},
    {{520019, 1},    {80},         1, 20, 8},
    {{GOLD, 50},     {100},        1, 1,  9},
    {{MONEY, 5000},  {10, 20, 30}, 3, 1,  10},
};
// clang-format on

const DiscountOffer* discountOffer(int64_t index) {
    auto found = std::ranges::find(DiscountShopData, index, &DiscountOffer::index);
    return found == DiscountShopData.end() ? nullptr : &*found;
}

const ExperienceOffer* experienceOffer(int64_t goods) {
    constexpr int64_t FIRST = 500001;
    static constexpr std::array<ExperienceOffer, 6> OFFERS{{{1, 1}, {1, 2}, {35, 5}, {50, 10}, {60, 20}, {70, 40}}};
    return goods >= FIRST && goods < FIRST + int64_t(OFFERS.size()) ? &OFFERS[size_t(goods - FIRST)] : nullptr;
}
