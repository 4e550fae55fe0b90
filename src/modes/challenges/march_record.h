// The record of an expedition's stage: its enemies, and their remaining hit points in percent.
#pragma once

#include "net/record.h"

constexpr int64_t FIRST_CAMP = 1001, LAST_CAMP = 1015;  // the ids of an expedition's stages

struct MarchRecord {
    int64_t ID = 0;
    std::array<int64_t, 6> EnemyId{};
    std::array<int64_t, 6> EnemyHP{100, 100, 100, 100, 100, 100};
    std::array<int64_t, 6> EnemyAnger{};
    int64_t PlayCount = 0, IsGet = 0;

    static constexpr UnitName UNIT{SYS_MARCH, "mMarchMgr", "march"};
    int64_t key() const { return ID; }
    static void registerKeys(Keys<MarchRecord>& keys);
};
