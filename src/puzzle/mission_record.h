// A rescue mission of the puzzle map.
#pragma once

#include "net/record.h"

namespace puzzle {

// The states of a rescue mission, which `isDone` holds.
enum RescueState { RESCUE_RESTARTABLE = -2, RESCUE_FAILED, RESCUE_OPEN, RESCUE_DONE, RESCUE_CLAIMED };

struct MissionRecord {
    int64_t missionId = 0, count = 0, isClaim = 0, isDone = 0, flag1 = 0, flag2 = 0, dateStart = 0, dateEnd = 0;

    // True if the player can only restart the mission: it has failed, or its time is over.
    bool isMissed(int64_t now) const { return isDone < RESCUE_OPEN || (isDone == RESCUE_OPEN && now >= dateEnd); }

    static constexpr UnitName UNIT{SYS_MISSION, "mMissionMgr", "mission"};
    int64_t key() const { return missionId; }
    static void registerKeys(Keys<MissionRecord>& keys);
};

}  // namespace puzzle
