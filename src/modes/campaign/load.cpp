// Sets up the stage run, the conquest map and the chapter campaign at the start.
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/map_mgr.h"

void loadCampaign() {
    loadMapMgr();
    loadCityMapMgr();
}
