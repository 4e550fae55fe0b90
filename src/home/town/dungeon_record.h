// The record of one of the town's six dungeons.
#pragma once

#include "net/record.h"

struct DungeonRecord {
    int64_t DungeonIndex = 0, DungeonID = 0;
    std::array<int64_t, 4> CardID{};
    int64_t EnemyIndex = 0, DungeonStatus = 0, OpenTime = 0, EnemyKilled = 0, EnemyEndTime = 0, EnemyStartTime = 0,
            OriginalEndTime = 0, MirrorStar = 1, BossID = 0, ClickMoney = 0, BossKilledSum = 0, SpeedUpStartTime = 0,
            SpeedUpEndTime = 0, Critical = 0;

    static constexpr UnitName UNIT{SYS_DUNGEON, "mDungeonMgr", "dungeon"};
    int64_t key() const { return DungeonIndex; }
    static void registerKeys(Keys<DungeonRecord>& keys);
};
