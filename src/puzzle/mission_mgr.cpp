#include "puzzle/mission_mgr.h"

void loadMissionMgr() {
    missionMgr::construct();
    missionMgr::registerNotify("init");
}
