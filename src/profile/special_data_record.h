// A result that the player can still accept or reject: new attributes for a piece of equipment, or a new destiny for a
// hero.
#pragma once

#include "net/record.h"

struct SpecialDataRecord {
    int64_t ID = 0;
    std::array<int64_t, 15> Data{};

    static constexpr UnitName UNIT{SYS_SPECIALDATA, "mSpecialDataMgr", "specialData"};
    int64_t key() const { return ID; }
    static void registerKeys(Keys<SpecialDataRecord>& keys);
};
