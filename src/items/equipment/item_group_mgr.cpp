#include "items/equipment/item_group_mgr.h"

void loadItemGroupMgr() {
    itemGroupMgr::construct();
    itemGroupMgr::registerNotify("init");
}
