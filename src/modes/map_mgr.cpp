#include "modes/map_mgr.h"

#include "puzzle/level_record.h"

void loadMapMgr() {
    mapMgr::construct();
    mapMgr::registerNotify("init");
    mapMgr::registerNotify("update");
    mapMgr::registerNotify("upload", &mapMgr::onUpload);
}

void mapMgr::onUpload(int64_t error) { levelRecordAnswered(error); }
