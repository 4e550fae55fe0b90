#include "puzzle/mission_mgr.h"

namespace puzzle {

void loadMissionMgr() {
    missionMgr::construct();
    missionMgr::registerNotify("init");
}

}  // namespace puzzle
