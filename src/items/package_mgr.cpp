#include "items/package_mgr.h"

void loadPackageMgr() {
    packageMgr::construct();
    packageMgr::registerNotify("init");
    packageMgr::registerNotify("addItem");
}
