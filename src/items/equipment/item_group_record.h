// The record of an equipment column: its hero, its pieces, and the experience of its slots.
#pragma once

#include "net/record.h"

constexpr int EQUIP_COLUMNS = 6, EQUIP_SLOTS = 4;
constexpr int64_t COLUMN_KEY = 1000;  // column n has the key COLUMN_KEY + n

struct ColumnSlot {
    int64_t column = 0;  // the column's key
    int slot = 1;        // the slot: 1 weapon, 2 helmet, 3 armour, 4 boots
    bool operator==(const ColumnSlot&) const = default;
};
constexpr ColumnSlot FIRST_SLOT{COLUMN_KEY + 1, 1};

// The slot for pieces of a `Subclass`; 0 for none.
constexpr int slotOfSubclass(int subclass) {
    return subclass == 1 ? 1 : subclass >= 4 && subclass <= 6 ? subclass - 2 : 0;
}

struct ItemGroupRecord {
    int64_t UUID = 0, CardID = 0;
    std::array<int64_t, 4> ItemID{};
    std::array<int64_t, 4> Exp{};

    static constexpr UnitName UNIT{SYS_ITEMGROUP, "mItemGroupMgr", "itemGroup"};
    int64_t key() const { return UUID; }
    static void registerKeys(Keys<ItemGroupRecord>& keys);
};
