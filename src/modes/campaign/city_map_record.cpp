#include "modes/campaign/city_map_record.h"

void CityMapRecord::registerKeys(Keys<CityMapRecord>& keys) {
    keys.registerKey("mapId", &CityMapRecord::mapId);
    keys.registerKey("scorePve", &CityMapRecord::scorePve);
    keys.registerKey("honorPve", &CityMapRecord::honorPve);
    keys.registerKey("IsGetPve", &CityMapRecord::IsGetPve);
    keys.registerKey("playCountPve", &CityMapRecord::playCountPve);
    keys.registerKey("GetFlag", &CityMapRecord::GetFlag);
}
