#include "profile/army_mgr.h"

void loadArmyMgr() {
    armyMgr::construct();
    armyMgr::registerNotify("init");
    armyMgr::registerNotify("updateTop");
}
