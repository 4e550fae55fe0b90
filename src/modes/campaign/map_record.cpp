#include "modes/campaign/map_record.h"

void MapRecord::registerKeys(Keys<MapRecord>& keys) {
    keys.registerKey("mapId", &MapRecord::mapId);
    keys.registerKey("scorePve", &MapRecord::scorePve);
    keys.registerKey("honorPve", &MapRecord::honorPve);
    keys.registerKey("IsGetPve", &MapRecord::IsGetPve);
    keys.registerKey("playCountPve", &MapRecord::playCountPve);
    keys.registerKey("GetFlag", &MapRecord::GetFlag);
}
