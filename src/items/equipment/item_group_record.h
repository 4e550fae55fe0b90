// An equipment column: the hero it belongs to, its pieces, their strengthening.
#pragma once

#include "net/record.h"

struct ItemGroupRecord {
    int64_t UUID = 0, CardID = 0;
    std::array<int64_t, 4> ItemID{};
    std::array<int64_t, 4> Exp{};

    static constexpr UnitName UNIT{SYS_ITEMGROUP, "mItemGroupMgr", "itemGroup"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<ItemGroupRecord>& keys) {
        keys.registerKey("UUID", &ItemGroupRecord::UUID);
        keys.registerKey("CardID", &ItemGroupRecord::CardID);
        keys.registerKeys("ItemID%d", 1, 4, &ItemGroupRecord::ItemID);
        keys.registerKeys("Exp%d", 1, 4, &ItemGroupRecord::Exp);
    }
};
