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
    static void registerKeys(Keys<ItemRecord>& keys) {
        keys.registerKey("UUID", &ItemRecord::UUID);
        keys.registerKey("DataID", &ItemRecord::DataID);
        keys.registerKeys("Refine%d", 1, 4, &ItemRecord::Refine);
        keys.registerKey("SubClassVal", &ItemRecord::SubClassVal);
        keys.registerKey("Level", &ItemRecord::Level);
        keys.registerKey("Quality", &ItemRecord::Quality);
        keys.registerKey("SuitLV", &ItemRecord::SuitLV);
    }
};
