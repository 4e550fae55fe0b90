// The record of the player's own entry in a ranking, with the six heroes of the line-up.
#pragma once

#include "net/record.h"

struct SpecialRankRecord {
    int64_t RankType = 0, RoleLV = 0, Strenth = 0, Score = 0, Time = 0;
    std::array<int64_t, 6> DataID{}, Quality{}, Level{};

    static constexpr UnitName UNIT{SYS_SPECIALRANK, "mSpecialRankMgr", "specialRank"};
    int64_t key() const { return RankType; }
    static void registerKeys(Keys<SpecialRankRecord>& keys);
};
