#include "items/package_mgr.h"

#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "ui/network_wait.h"
#include "ui/toast.h"

int64_t heldGoods(int64_t dataId) {
    constexpr int64_t MEDALS = 540010;
    if (dataId == MEDALS) return GetBasicInfo().unit.Cup;
    GoodsRecord* goods = GetPackageMgr().getUnit(dataId);
    return goods ? goods->Count : 0;
}

void packageMgr::autoRefreshShop() const {
    if (StopShowCloseTip()) return dlog("当前已有网络请求，不能执行该请求  packageMgr:autoRefreshShop ");
    ShowNetWorking();
    sendServer("autoRefreshShop");
}
void packageMgr::refreshShopByShopType(int shop) const {
    ShowNetWorking();
    sendServer("refreshShopByShopType", shop);
}
void packageMgr::buyItemInShop(int64_t place) const {
    ShowNetWorking();
    sendServer("buyItemInShop", place);
}

void packageMgr::ChangeCardChip(int64_t fragment, int64_t count) const {
    ShowNetWorking();
    sendServer("change", fragment, count);
}

// The answer lists the places that have gone, so the screen finds only those that are left.
static void registerRenewal(const char* operation, Slot<int64_t, Value>& slot) {
    packageMgr::registerNotify(operation, [&slot](int64_t error, const Value& extra, auto*) {
        for (auto& place : extra) GetCooldownMgr().delUnit(integer(place));
        slot(error, extra);
    });
}

static void onBuyItemInShop(int64_t error, const Value& extra, const GoodsRecord*) {
    if (const std::string words = text(field(extra, "error")); !words.empty()) return showTip(words);
    buyItemInShopCallback(error, extra);
}

void loadPackageMgr() {
    packageMgr::construct();
    packageMgr::registerNotify("init");
    packageMgr::registerNotify("addItem");
    registerRenewal("autoRefreshShop", autoRefreshShopCallback);
    registerRenewal("refreshShopByShopType", refreshShopByShopTypeCallback);
    packageMgr::registerNotify("buyItemInShop", onBuyItemInShop);
    registerReplies<packageMgr>({{"change", &ChangeCardChipCallBack}});
}
