// A piece of equipment. A refine slot holds "row of Random/rolled value", or nothing.
#pragma once

#include "net/record.h"

struct ItemRecord {
    int64_t UUID = 0, DataID = 0;
    std::array<std::string, 4> Refine{};
    double SubClassVal = 0;
    int64_t Level = 0, Quality = 0, SuitLV = 0;  // of a hero's six older pieces; 0 in all others

    // Those take no place in the bag, and count in no live list or fight.
    bool isOlder() const { return DataID / 1000000 == 10 && DataID / 1000 % 10 == 0; }

    static constexpr UnitName UNIT{SYS_ITEM, "mItemMgr", "item"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<ItemRecord>& keys);
};
