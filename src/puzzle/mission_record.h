// A rescue mission of the puzzle map.
#pragma once

#include "net/record.h"

namespace puzzle {

struct MissionRecord {
    int64_t missionId = 0, count = 0, isClaim = 0, isDone = 0, flag1 = 0, flag2 = 0, dateStart = 0, dateEnd = 0;

    static constexpr UnitName UNIT{SYS_MISSION, "mMissionMgr", "mission"};
    int64_t key() const { return missionId; }
    static void registerKeys(Keys<MissionRecord>& keys) {
        keys.registerKey("missionId", &MissionRecord::missionId);
        keys.registerKey("count", &MissionRecord::count);
        keys.registerKey("isClaim", &MissionRecord::isClaim);
        keys.registerKey("isDone", &MissionRecord::isDone);
        keys.registerKey("flag1", &MissionRecord::flag1);
        keys.registerKey("flag2", &MissionRecord::flag2);
        keys.registerKey("dateStart", &MissionRecord::dateStart);
        keys.registerKey("dateEnd", &MissionRecord::dateEnd);
    }
};

}  // namespace puzzle
