#include "items/package_mgr.h"

#include "heroes/card_mgr.h"
#include "host/analytics.h"
#include "items/code_words.h"
#include "items/equipment/item_mgr.h"
#include "modes/mode_rewards.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/red_points.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "shop/older/event_shops.h"
#include "shop/prices.h"

const std::map<int64_t, const char*> SHOP_REFUSALS{
    {OFFER_SOLD_OUT, "商品数量不足"}, {ERROR_NOTENOUGH_GOLD, "钻石不足"}, {ERROR_NOTENOUGH_MONEY, "金币不足"}};

// ---- Counting the goods in the bag

int64_t heldGoods(int64_t dataId) {
    constexpr int64_t MEDALS = 540010;
    if (dataId == MEDALS) return GetBasicInfo().unit.Cup;
    GoodsRecord* goods = GetPackageMgr().getUnit(dataId);
    return goods ? goods->Count : 0;
}

int64_t heldCount(int64_t id) {
    if (Repository.Card[id]) return GetCardMgr().GetCardNumWithID(id);
    if (Repository.Item[id])
        return std::ranges::count_if(GetItemMgr().units, [=](auto& entry) { return entry.second.DataID == id; });
    auto* held = GetPackageMgr().getUnit(id);
    return held ? held->Count : 0;
}

bool meetsCodeCondition(int64_t goods) {
    const CodeCondition* condition = codeCondition(goods - FIRST_CODE_GOODS + 1);
    const ArmyRecord* army = GetArmyMgr().getUnit(ArmyType_Normal);
    return !condition || condition->isMet(GetBasicInfo().unit, army ? army->fightStrenth : 0, GetEnsignLevel(),
                                          valueOfEvent(COOL_TOWER_BEST));
}

GoodsRecord& packageMgr::recordOf(int64_t goods) { return units.try_emplace(goods, GoodsRecord{goods}).first->second; }

int64_t packageMgr::getItemCount(int64_t goods) const {
    return units.contains(goods) ? units.at(goods).Count + units.at(goods).TempCount : 0;
}
int64_t packageMgr::getTempItemCount(int64_t goods) const {
    return units.contains(goods) ? units.at(goods).TempCount : 0;
}

void packageMgr::addItem(int64_t goods, int64_t count) { recordOf(goods).Count += count; }
// Keeps the temporary props of the running match-3 level, which only the client knows.
void packageMgr::readWholeList(Packet& entry) {
    const auto before = units;
    NetMultiUnit::readWholeList(entry);
    for (auto& [id, goods] : before)
        if (goods.TempCount) recordOf(id).TempCount += goods.TempCount;
}

void packageMgr::addTempItem(int64_t propPlus100, int64_t count) { recordOf(propPlus100 - 100).TempCount += count; }
void packageMgr::clearTempItem() {
    for (auto& [id, goods] : units) goods.TempCount = 0;
}

std::vector<GoodsRecord> packageMgr::getAllPackageData(GoodsKind kind, int64_t only) const {
    std::vector<GoodsRecord> listed;
    for (auto& [id, goods] : units) {
        if (goods.Count <= 0 || (only && id != only)) continue;
        auto row = Repository.Goods[id];
        if (!row) dlog("this id is not in the goods Repository!id:%lld", (long long)id);
        else if (only || kind == GOODS_ALL || row->ItemType == kind) listed.push_back(goods);
    }
    return listed;
}

// ---- Requests about goods

void packageMgr::sendUse(int64_t goods, int64_t count, bool direct, int64_t row) const {
    request("use", goods, count, direct, row);
}
void packageMgr::HandleSynthesize(int64_t material) const { request("synthesize", material); }
void packageMgr::ChangeCardChip(int64_t fragment, int64_t count) const { request("change", fragment, count); }
void packageMgr::sendLuckyDraw(const Value& chest, int64_t draws) const { request("lucky", chest, draws); }
void packageMgr::openLuckyMistery(const Value& value) const { request("mistery", value); }

void packageMgr::autoRefreshShop() const {
    if (StopShowCloseTip()) return dlog("当前已有网络请求，不能执行该请求  packageMgr:autoRefreshShop ");
    request("autoRefreshShop");
}
void packageMgr::refreshShopByShopType(int shop) const { request("refreshShopByShopType", shop); }
void packageMgr::buyItemInShop(int64_t place) const { request("buyItemInShop", place); }
void packageMgr::saleItem(const std::vector<int64_t>& goods) const { request("saleItem", goods); }
void packageMgr::buyItemInSpecialShop(int64_t offer, int64_t count, int currency) const {
    request("buyItemInSpecialShop", offer, count, currency);
}
void packageMgr::buyItemInDiscountShop(int64_t row) const { request("buyItemInDiscountShop", row); }
void packageMgr::buyItemInFestShop(int64_t row) const { request("buyItemInFestShop", row); }

// ---- The server's answers about goods

namespace {

void use_mode(int64_t error, const Value& extra, const GoodsRecord*) {
    if (refusedInWords(error, extra)) return;
    UseItemCallback(extra);
    if (flag(field(extra, "code"))) codeWordRead(integer(field(extra, "DataID")));
}

// Registers the handler for the answer to a renewal of a shop's stock. The answer lists the offers that are gone. They
// are removed from the client's records before the screen is updated.
void registerRenewal(const char* operation, Slot<int64_t, Value>& slot) {
    packageMgr::registerNotify(operation, [&slot](int64_t error, const Value& extra, auto*) {
        for (auto& place : extra) GetCooldownMgr().EndCoolDownByID(integer(place));
        slot(error, extra);
    });
}

void registerSale(const char* operation, std::vector<Slot<int64_t, Value>*> slots) {
    packageMgr::registerNotify(operation, [slots](int64_t error, const Value& extra, auto*) {
        for (Slot<int64_t, Value>* slot : slots) (*slot)(error, extra);
    });
}

void HandleBuyItemInShop(int64_t error, const Value& extra, const GoodsRecord*) {
    if (!refusedInWords(0, extra)) buyItemInShopCallback(error, extra);
}

void HandleBuyItemInDiscountShop(int64_t error, const Value& extra, const GoodsRecord*) {
    static const std::map<int64_t, std::string> COUNTED{{1001, "赐名精华X40"},
                                                        {1002, "龙魂碎片X380"},
                                                        {1003, "龙魂精华X10"},
                                                        {1004, "武神礼包"},
                                                        {1005, "武魂碎片X20"}};
    if (const int64_t row = integer(field(extra, "index")); error == 0 && COUNTED.contains(row)) {
        const bool free = flag(field(extra, "isFree")) && discountOffer(row);
        analyticsEvent(free ? "特惠商店免费领取次数" : "特惠商店购买次数", {{"mode", COUNTED.at(row)}});
    }
    buyItemInDiscountShopCallback(error, extra);
}

}  // namespace

void loadPackageMgr() {
    packageMgr::construct();
    for (const char* told : {"init", "box", "mistery", "buyItemInGame", "useItemEnergy", "addItem"})
        packageMgr::registerNotify(told);
    packageMgr::registerNotify("use", use_mode);
    packageMgr::registerNotify("lucky", [](int64_t, const Value& extra, auto*) { LuckyDrawCallback(extra); });
    registerReplies<packageMgr>({
        {"buy", &BuyItemCallBack, {}, "错误代码："},
        {"change", &ChangeCardChipCallBack},
        {"synthesize", &HandleSynthesizeCallBack},
    });

    registerRenewal("autoRefreshShop", autoRefreshShopCallback);
    registerRenewal("refreshShopByShopType", refreshShopByShopTypeCallback);
    packageMgr::registerNotify("buyItemInShop", HandleBuyItemInShop);
    packageMgr::registerNotify("buyItemInDiscountShop", HandleBuyItemInDiscountShop);
    registerSale("saleItem", {&saleItemCallback});
    registerSale("buyItemInSpecialShop", {&buyItemInSpecialShopCallback, &buyItemInSpecialShopCallback1});
    registerSale("buyItemInFestShop", {&buyItemInFestShopCallback, &buyItemInFestShopRefreshGui7210});
}
