#include "items/package_mgr.h"

#include "profile/basic_info.h"

int64_t heldGoods(int64_t dataId) {
    constexpr int64_t MEDALS = 540010;
    if (dataId == MEDALS) return GetBasicInfo().unit.Cup;
    GoodsRecord* goods = GetPackageMgr().getUnit(dataId);
    return goods ? goods->Count : 0;
}

void loadPackageMgr() {
    packageMgr::construct();
    packageMgr::registerNotify("init");
    packageMgr::registerNotify("addItem");
}
