#include "puzzle/mission_record.h"

namespace puzzle {

void MissionRecord::registerKeys(Keys<MissionRecord>& keys) {
    keys.registerKey("missionId", &MissionRecord::missionId);
    keys.registerKey("count", &MissionRecord::count);
    keys.registerKey("isClaim", &MissionRecord::isClaim);
    keys.registerKey("isDone", &MissionRecord::isDone);
    keys.registerKey("flag1", &MissionRecord::flag1);
    keys.registerKey("flag2", &MissionRecord::flag2);
    keys.registerKey("dateStart", &MissionRecord::dateStart);
    keys.registerKey("dateEnd", &MissionRecord::dateEnd);
}

}  // namespace puzzle
