#include "items/equipment/item_mgr.h"

void loadItemMgr() {
    itemMgr::construct();
    itemMgr::registerNotify("init");
    itemMgr::registerNotify("add");
    itemMgr::registerNotify("error");
}
