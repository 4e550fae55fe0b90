// The record of a piece of equipment. An entry of `Refine` contains "row of Random/value", or nothing.
#pragma once

#include "net/record.h"

struct ItemRecord {
    int64_t UUID = 0, DataID = 0;
    std::array<std::string, 4> Refine{};
    double SubClassVal = 0;
    int64_t Level = 0, Quality = 0, SuitLV = 0;  // only used by the town's equipment; 0 in all other pieces

    // True for the town's pieces. They need no place in the bag, and don't count on the main screen or in its fights.
    bool isOlder() const { return DataID / 1000000 == 10 && DataID / 1000 % 10 == 0; }

    static constexpr UnitName UNIT{SYS_ITEM, "mItemMgr", "item"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<ItemRecord>& keys);
};
