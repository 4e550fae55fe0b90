#include "modes/march_mgr.h"

void loadMarchMgr() {
    marchMgr::construct();
    marchMgr::registerNotify("init");
}
