// The dialog that turns diamonds into gold coins: one or ten purchases at a time, and the day's last ten.
#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/widgets.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_tables.h"
#include "runtime/user_default.h"
#include "shop/prices.h"
#include "ui/confirm.h"
#include "ui/red_points.h"
#include "ui/replies.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {
constexpr int BuyMoneyRecordMaxCount = 10;
constexpr double BETWEEN_PURCHASES = .3;

// ---- The last purchases, in ten slots of the player's settings that are used in turn

struct Purchase {
    int64_t cost = 0, get = 0, multiple = 1;
};

struct Ring {
    int start = int(LuaUserDefault.getIntegerForKey("buyMoneyRecordStartIndex"));
    int end = int(LuaUserDefault.getIntegerForKey("buyMoneyRecordEndIndex"));

    int size() const { return start == 0 || end == 0 ? 0 : end < start ? BuyMoneyRecordMaxCount : end - start + 1; }
    // The next record belongs into `end`.
    void step() {
        const bool full = size() == BuyMoneyRecordMaxCount;
        if (size() == 0) start = 1, end = 0;
        end = end % BuyMoneyRecordMaxCount + 1;
        if (full) start = start % BuyMoneyRecordMaxCount + 1;
    }
    void save() const {
        LuaUserDefault.setIntegerForKey("buyMoneyRecordStartIndex", start);
        LuaUserDefault.setIntegerForKey("buyMoneyRecordEndIndex", end);
        LuaUserDefault.flush();
    }
};

std::string slotKey(int slot) { return "buyMoneyRecord" + std::to_string(slot); }

std::vector<Purchase> readPurchases() {
    const Ring ring;
    std::vector<Purchase> purchases;
    for (int i = 0; i < ring.size(); ++i) {
        const std::string record =
            LuaUserDefault.getStringForKey(slotKey((ring.start - 1 + i) % BuyMoneyRecordMaxCount + 1));
        if (record.size() < 16) continue;
        purchases.push_back({std::atoll(record.substr(0, 8).c_str()), std::atoll(record.substr(8, 8).c_str()),
                             record.size() > 16 ? record[16] - '0' : 1});
    }
    return purchases;
}

void writePurchases(const std::vector<Purchase>& purchases) {
    Ring ring;
    for (auto& one : purchases) {
        ring.step();
        char record[64];
        std::snprintf(record, sizeof record, "%08lld%08lld%01lld", (long long)one.cost, (long long)one.get,
                      (long long)one.multiple);
        LuaUserDefault.setStringForKey(slotKey(ring.end), record);
    }
    ring.save();
}

// ---- The dialog

Ref<Layout> DianJinTip;
struct {
    std::vector<Purchase> recordData, coming;  // on show, and bought but not yet shown
    int64_t maxCount = 0, count = 0, cost = 0, get = 0;
    int64_t left() const { return std::max<int64_t>(maxCount - count, 0); }
} DianJinTipData;

void loadFigures() {
    auto& player = GetBasicInfo().unit;
    auto* today = GetCooldownMgr().GetCoolDownInfoByID(COOL_BUY_MONEY);
    if (!today && Ring().size() > 0) {  // a new day begins a new list
        Ring none;
        none.start = none.end = 0;
        none.save();
        DianJinTipData.recordData.clear();
        DianJinTip->child<TableView>("history")->reload();
    }
    DianJinTipData.maxCount = GetDianJinMaxCount(player);
    DianJinTipData.count = today ? today->Flag[0] : 0;
    DianJinTipData.cost = DianJinCostData[std::min(DianJinTipData.count + 1, DianJinTipData.maxCount)];
    DianJinTipData.get = moneyForGold(player.RoleLV);
}

// Also each second: the day may turn while the dialog is open.
void refresh() {
    loadFigures();
    auto& window = *DianJinTip;
    window.child<Label>("left")->set(std::to_string(DianJinTipData.left()) + "/" +
                                     std::to_string(DianJinTipData.maxCount));
    window.child<Label>("cost")->set(DianJinTipData.cost);
    window.child<Label>("get")->set(DianJinTipData.get);
    window.child("empty")->visible = DianJinTipData.recordData.empty();
    showPVEBasicInfor(*window.child("top"));
}

void fillRow(Node& row, int number) {
    const Purchase& one = DianJinTipData.recordData[size_t(number - 1)];
    row.child<Label>("cost")->set(one.cost);
    row.child<Label>("get")->set(one.get);
    auto badge = row.child<Sprite>("multiple");
    badge->visible = one.multiple > 1;
    if (badge->visible) badge->show(one.multiple == 2 ? "QVUI16_22.png" : "QVUI16_21.png");
}

void showNext() {
    auto& window = *DianJinTip;
    const Purchase one = DianJinTipData.coming.front();
    DianJinTipData.coming.erase(DianJinTipData.coming.begin());
    DianJinTipData.recordData.push_back(one);
    if (DianJinTipData.recordData.size() > BuyMoneyRecordMaxCount)
        DianJinTipData.recordData.erase(DianJinTipData.recordData.begin());
    showTips2("x" + std::to_string(one.get), int(one.multiple), DianJinTip.lock());
    refresh();
    auto list = window.child<TableView>("history");
    list->reload();
    // The new row slides in from below.
    list->scrollToRow(int(DianJinTipData.recordData.size()));
    list->scrollTo(list->offset() - Vec2{0, list->rowSize(1).h});
    list->scrollToRow(int(DianJinTipData.recordData.size()), true);
    if (DianJinTipData.coming.empty()) RefreshShow();
    else window.after(BETWEEN_PURCHASES, showNext);
}

void handleReply(int64_t error, const Value& extra) {
    if (refused(error)) return;
    // Kept at once, so that nothing is lost whatever ends the dialog.
    std::vector<Purchase> bought;
    for (auto& one : field(extra, "buyData"))
        bought.push_back({integer(field(one, "cost")), integer(field(one, "get")), integer(field(one, "multiple"), 1)});
    if (bought.empty()) return;
    writePurchases(bought);
    DianJinTipData.coming = bought;
    DianJinTip->play(bought.size() == 1 ? "Timeline2" : "Timeline3");
    DianJinTip->after(BETWEEN_PURCHASES, showNext);
}

void QVMenu0203_01() { DianJinTip->remove(); }

void buy(int wanted) {
    if (!DianJinTipData.coming.empty()) return;
    refresh();
    if (DianJinTipData.left() == 0) return showSpentLimit("主公，今日点金次数已经全部用完");
    int64_t budget = GetBasicInfo().unit.Gold;
    if (!checkGold(DianJinTipData.cost)) return;
    Value purchases = Value::array();
    for (int64_t n = DianJinTipData.count + 1;
         n <= DianJinTipData.count + std::min<int64_t>(wanted, DianJinTipData.left()); ++n) {
        const int64_t cost = DianJinCostData[n];
        if (cost > budget) break;
        budget -= cost;
        purchases.push_back({{"cost", cost}, {"get", DianJinTipData.get}, {"flag", n}});
    }
    GetBasicInfo().BuyMoneyWithGold(purchases);
}
}  // namespace

void showSpentLimit(const std::string& atHighestLevel) {
    auto& player = GetBasicInfo().unit;
    if (GetIsMaxVipLevel(player)) return showTip(atHighestLevel);
    const int next = GetNextVipLevel(player);
    ShowVipTip(next, "VIP" + std::to_string(next) + "可增加次数");
}

void ShowBuyMoneyTip() {
    QVMenu0203_01();
    auto window = openWindow("QVGui02.03", "DianJinTip", QVMenu0203_01);
    DianJinTip = window;
    DianJinTipData.coming.clear();
    loadFigures();
    DianJinTipData.recordData = readPurchases();
    auto list = window->child<TableView>("history");
    list->count = [] { return int(DianJinTipData.recordData.size()); };
    list->fill = fillRow;
    list->reload();
    list->scrollToRow(int(DianJinTipData.recordData.size()));
    refresh();
    window->every(1, refresh);
    handleBuyMoneyCallBack.fill(*window, handleReply);
    DianJinTip_VipLevelUp_RefreshShow.fill(*window, [](int) { refresh(); });
}

void loadBuyMoney() {
    bindHandler("QVMenu0203_02", [](Node&) { buy(1); });
    bindHandler("QVMenu0203_03", [](Node&) { buy(10); });
}
