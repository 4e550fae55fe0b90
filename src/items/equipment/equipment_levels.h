// Prices and limits of equipment: the levels of slots, columns, refining, and places in the bag.
#pragma once

#include "modes/campaign/stage_run.h"

constexpr int EQUIP_SLOT_LEVEL_MAX = 210;

// The experience that raises a slot from level n − 1 to n. It is the same for all four slots.
inline int64_t EquipExpTab(int64_t level) { return int64_t(std::llround(60 * std::pow(1.03, double(level - 1)))); }

// The stones that give experience, in the order in which they are used.
constexpr int EQUIP_STONE_FIRST = 520014, EQUIP_STONE_LAST = 520018;
inline int64_t EquipExpGoodsValue(int64_t goods) {
    return goods >= EQUIP_STONE_FIRST && goods <= EQUIP_STONE_LAST ? Repository.Goods[goods]->Value : 0;
}

// The highest level of slots at a stage, the stage that raises this limit, and the limit after that.
struct SlotLimit {
    int64_t level, stage, next;
};
constexpr SlotLimit GetMaxUpLv(int64_t stage) {
    constexpr std::array<std::pair<int, int>, 17> LIMITS{{{20, 300},
                                                          {40, 600},
                                                          {60, 800},
                                                          {70, 1000},
                                                          {80, 1200},
                                                          {90, 1400},
                                                          {100, 1600},
                                                          {110, 1800},
                                                          {120, 2000},
                                                          {130, 2300},
                                                          {140, 2600},
                                                          {150, 2900},
                                                          {160, 3200},
                                                          {170, 3500},
                                                          {180, 4200},
                                                          {190, 5000},
                                                          {200, 99999}}};
    for (size_t i = 0; i < LIMITS.size(); ++i)
        if (LIMITS[i].second > stage)
            return {LIMITS[i].first, LIMITS[i].second, i + 1 < LIMITS.size() ? LIMITS[i + 1].first : 210};
    return {9999, 0, 210};
}
// The level at which a slot stays, because no stage raises the limit further.
constexpr int64_t TOP_SLOT_LEVEL = GetMaxUpLv(LAST_STAGE).level;

// The stage that opens an equipment column, from 1 to 6.
constexpr int64_t columnOpensAt(int column) { return std::array{0, 0, 150, 200, 300, 400}.at(size_t(column - 1)); }

// The number of columns that can be used. It is never higher than the number of places in the march.
constexpr int64_t usableColumns(int64_t stage, int64_t maxWorkCard) {
    int64_t columns = 2;
    for (int column = 3; column <= 6; ++column) columns += stage >= columnOpensAt(column);
    return std::min(columns, maxWorkCard);
}

// The price of refining a piece of equipment. Each locked stat adds the full price once more.
constexpr int64_t REFINE_STONE = 520001;
struct RefinePrice {
    int64_t stones, money;
};
inline RefinePrice refinePrice(const RefineRow& row, size_t locks) {
    return {row.Number * int64_t(locks + 1), row.Consumption * int64_t(locks + 1)};
}

// Offers of further places in the bag for free pieces. They cost diamonds.
struct PlacesOffer {
    int64_t places, price;
};
constexpr PlacesOffer FEW_PLACES{6, 100}, MANY_PLACES{12, 200};
constexpr int64_t MOST_BAG_PLACES = 100;

constexpr int ItemMaxLevel = 130, ItemMaxQualitily = 25, ItemMaxStar = 6, ItemMaxSuitLV = 6,
              CardMaxSuitLv = 12;  // limits of the town's equipment
// How many stars a piece needs for the washing tab of the town's forge, which rolls new extra attributes. Then the
// level that a hero needs for the tab that raises suit levels.
constexpr int Gui12_Open_Need = 3, Gui14_Open_Need = 35;
