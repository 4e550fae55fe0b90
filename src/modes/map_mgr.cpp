#include "modes/map_mgr.h"

void loadMapMgr() {
    mapMgr::construct();
    mapMgr::registerNotify("init");
    mapMgr::registerNotify("update");
}
