#include "home/dungeon_mgr.h"

void loadDungeonMgr() {
    dungeonMgr::construct();
    dungeonMgr::registerNotify("init");
}
