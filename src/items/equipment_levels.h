// Levels of the equipment slots: what they cost, and how far the best stage lets them go.
#pragma once

#include "runtime/repository.h"

constexpr int EQUIP_SLOT_LEVEL_MAX = 210;

// Experience from level n − 1 to n, the same for all four slots.
inline int64_t EquipExpTab(int64_t level) { return int64_t(std::llround(60 * std::pow(1.03, double(level - 1)))); }

// Goods 520014 to 520018 give it, spent in this order.
constexpr int EQUIP_STONE_FIRST = 520014, EQUIP_STONE_LAST = 520018;
inline int64_t EquipExpGoodsValue(int64_t goods) {
    return goods >= EQUIP_STONE_FIRST && goods <= EQUIP_STONE_LAST ? Repository.Goods[goods]->Value : 0;
}

constexpr int ItemMaxLevel = 130, ItemMaxQualitily = 25, ItemMaxStar = 6, ItemMaxSuitLV = 6, CardMaxSuitLv = 12;  // older pieces
