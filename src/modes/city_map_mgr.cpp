#include "modes/city_map_mgr.h"

void loadCityMapMgr() {
    cityMapMgr::construct();
    cityMapMgr::registerNotify("init");
    cityMapMgr::registerNotify("update");
}
