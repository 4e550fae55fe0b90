// A timed event: a daily count, a claim flag or a running timer.
#pragma once

#include "net/record.h"

struct CooldownRecord {
    int64_t ID = 0, OccurTime = 0, EndTime = 0, Type = 0, HistoryFlag = 0;
    std::array<int64_t, 6> Flag{};

    static constexpr UnitName UNIT{SYS_COOLDOWN, "mCooldownMgr", "cooldown"};
    int64_t key() const { return ID; }
    static void registerKeys(Keys<CooldownRecord>& keys) {
        keys.registerKey("ID", &CooldownRecord::ID);
        keys.registerKey("OccurTime", &CooldownRecord::OccurTime);
        keys.registerKey("EndTime", &CooldownRecord::EndTime);
        keys.registerKey("Type", &CooldownRecord::Type);
        keys.registerKey("HistoryFlag", &CooldownRecord::HistoryFlag);
        keys.registerKeys("Flag%d", 1, 6, &CooldownRecord::Flag);
    }
};
