#include "modes/instance_mgr.h"

void loadInstanceMgr() {
    instanceMgr::construct();
    instanceMgr::registerNotify("init");
}
