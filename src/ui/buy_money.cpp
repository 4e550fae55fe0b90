// The dialog that turns diamonds into gold coins: one or ten purchases at a time, and the day's last ten.
#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/widgets.h"
#include "net/cooldown.h"
#include "profile/basic_info.h"
#include "profile/vip_tables.h"
#include "runtime/user_default.h"
#include "shop/prices.h"
#include "ui/confirm.h"
#include "ui/purchases.h"
#include "ui/red_points.h"
#include "ui/toast.h"
#include "ui/top_bar.h"
#include "ui/window_stack.h"

namespace {
constexpr int BuyMoneyRecordMaxCount = 10;
// Seconds before the first bought entry appears and between one entry and the next.
constexpr double BETWEEN_PURCHASES = .3;

// ---- The last purchases, in ten slots of the player's settings that are used in turn

struct Purchase {
    int64_t cost = 0, get = 0, multiple = 1;
};

// Slot numbers run from 1 to 10, and 0 in either index means that nothing is stored. A new Ring
// reads both indices from the settings; changes stay in this object until `save` is called.
struct Ring {
    int start = int(LuaUserDefault.getIntegerForKey("buyMoneyRecordStartIndex"));
    int end = int(LuaUserDefault.getIntegerForKey("buyMoneyRecordEndIndex"));

    // An `end` below `start` means the ring has wrapped, which happens only once it is full: start
    // 3 and end 2 give 10, start 1 and end 4 give 4.
    int size() const { return start == 0 || end == 0 ? 0 : end < start ? BuyMoneyRecordMaxCount : end - start + 1; }
    // The next record belongs into `end`.
    void step() {
        // Taken before the indices move, because afterwards a full ring can look short: start 1
        // and end 10 would become start 1 and end 1, a size of 1. With `full` known, `start` moves
        // to 2 and the oldest record gives way.
        const bool full = size() == BuyMoneyRecordMaxCount;
        // With `end` at 0, the next line makes the first record land in slot 1.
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

// Returns the stored purchases, oldest first.
std::vector<Purchase> readPurchases() {
    const Ring ring;
    std::vector<Purchase> purchases;
    for (int i = 0; i < ring.size(); ++i) {
        // Counts on from `start` and wraps after slot 10: with start 9, the fourth record (i = 3)
        // is in slot (8 + 3) % 10 + 1 = 2.
        const std::string record = LuaUserDefault.getStringForKey(slotKey((ring.start - 1 + i) % BuyMoneyRecordMaxCount + 1));
        // Cost and gain take eight characters each, so anything shorter is skipped. The multiple
        // is a 17th character, and a record without it counts as 1.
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
        // The reader cuts at fixed positions, so cost and gain must stay within eight digits and
        // the multiple within one. A cost of 20, a gain of 15000 and a multiple of 2 become
        // "00000020000150002".
        std::snprintf(record, sizeof record, "%08lld%08lld%01lld", (long long)one.cost, (long long)one.get, (long long)one.multiple);
        LuaUserDefault.setStringForKey(slotKey(ring.end), record);
    }
    ring.save();
}

// ---- The dialog

struct {
    Ref<Layout> window;
    std::vector<Purchase> history, coming;  // on show, and bought but not yet shown
    int64_t left = 0, most = 0, count = 0, cost = 0, get = 0;
} dialog;

// Recomputes the numbers on show from the player's data and today's cooldown entry. It draws
// nothing; `refresh` does that.
void loadFigures() {
    auto& player = GetBasicInfo().unit;
    auto* today = GetCooldownMgr().GetCoolDownInfoByID(COOL_BUY_MONEY);
    // Only the indices are reset. The old texts stay in their slots, but no reader reaches them,
    // and later purchases overwrite them.
    if (!today && Ring().size() > 0) {  // a new day begins a new list
        Ring none;
        none.start = none.end = 0;
        none.save();
    }
    dialog.most = GetDianJinMaxCount(player);
    dialog.count = today ? today->Flag[0] : 0;
    dialog.left = std::max<int64_t>(dialog.most - dialog.count, 0);
    // The price table is indexed by the number of the purchase within the day, so the next one is
    // count + 1. Once all are used, the index stays at the last allowed one: with 10 of 10 used it
    // is 10, not 11.
    dialog.cost = DianJinCostData[std::min(dialog.count + 1, dialog.most)];
    dialog.get = moneyForGold(player.RoleLV);
}

void refresh() {
    auto& window = *dialog.window;
    window.child<Label>("left")->set(std::to_string(dialog.left) + "/" + std::to_string(dialog.most));
    window.child<Label>("cost")->set(dialog.cost);
    window.child<Label>("get")->set(dialog.get);
    window.child("empty")->visible = dialog.history.empty();
    showPVEBasicInfor(*window.child("top"));
}

// Rows are numbered from 1, the history from 0. A multiple of 1 gets no badge, 2 has its own
// picture, and all higher ones share the other.
void fillRow(Node& row, int number) {
    const Purchase& one = dialog.history[size_t(number - 1)];
    row.child<Label>("cost")->set(one.cost);
    row.child<Label>("get")->set(one.get);
    auto badge = row.child<Sprite>("multiple");
    badge->visible = one.multiple > 1;
    if (badge->visible) badge->show(one.multiple == 2 ? "QVUI16_22.png" : "QVUI16_21.png");
}

// Moves one purchase from `coming` to `history` and schedules itself until `coming` is empty. It
// must not be called with `coming` empty, as it takes the front element unchecked.
void showNext() {
    auto& window = *dialog.window;
    // A copy, since the next line erases the element.
    const Purchase one = dialog.coming.front();
    dialog.coming.erase(dialog.coming.begin());
    dialog.history.push_back(one);
    // Keeps the list on show at the same ten entries that the ring keeps.
    if (dialog.history.size() > BuyMoneyRecordMaxCount) dialog.history.erase(dialog.history.begin());
    showTips2("x" + std::to_string(one.get), int(one.multiple), dialog.window.lock());
    refresh();
    auto list = window.child<TableView>("history");
    list->reload();
    list->scrollToRow(int(dialog.history.size()), true);
    if (dialog.coming.empty()) RefreshShow();
    else window.after(BETWEEN_PURCHASES, showNext);
}

void handleReply(int64_t error, const Value& extra) {
    if (error) return showTip("错误代码:" + std::to_string(error));
    // Kept at once, so that nothing is lost whatever ends the dialog.
    std::vector<Purchase> bought;
    for (auto& one : field(extra, "buyData"))
        bought.push_back({integer(field(one, "cost")), integer(field(one, "get")), integer(field(one, "multiple"), 1)});
    // `showNext` needs at least one entry.
    if (bought.empty()) return;
    writePurchases(bought);
    loadFigures();
    dialog.coming = bought;
    dialog.window->play(bought.size() == 1 ? "Timeline2" : "Timeline3");
    dialog.window->after(BETWEEN_PURCHASES, showNext);
}

void buy(int wanted) {
    // While earlier purchases are still being shown, taps are ignored; otherwise a new reply would
    // replace the rest of `coming`.
    if (!dialog.coming.empty()) return;
    if (dialog.left == 0) return showSpentLimit("主公，今日点金次数已经全部用完");
    // A local copy that is charged in the loop. The player's own diamonds are not changed here.
    int64_t budget = GetBasicInfo().unit.Gold;
    if (!checkGold(dialog.cost)) return;
    Value purchases = Value::array();
    // Each purchase has its own price, so they are added one by one. With 3 done, 5 left and 10
    // wanted, n runs from 4 to 8, and it stops earlier at the first price that the rest of the
    // budget can't cover.
    for (int64_t n = dialog.count + 1; n <= dialog.count + std::min<int64_t>(wanted, dialog.left); ++n) {
        const int64_t cost = DianJinCostData[n];
        if (cost > budget) break;
        budget -= cost;
        purchases.push_back({{"cost", cost}, {"get", dialog.get}, {"flag", n}});
    }
    GetBasicInfo().BuyMoneyWithGold(purchases);
}
}  // namespace

// Players below the highest VIP level are told that the next level adds purchases; only those at
// the top get the caller's text.
void showSpentLimit(const std::string& atHighestLevel) {
    auto& player = GetBasicInfo().unit;
    if (GetIsMaxVipLevel(player)) return showTip(atHighestLevel);
    const int next = GetNextVipLevel(player);
    ShowVipTip(next, "VIP" + std::to_string(next) + "可增加次数");
}

void ShowBuyMoneyTip() {
    // The old window goes first, because its exit handler clears the same two slots that are
    // filled below for the new one.
    dialog.window->remove();
    auto window = openWindow("QVGui02.03", "DianJinTip");
    dialog.window = window;
    // Entries left from an earlier dialog would block `buy`. They are already in the settings, so
    // `readPurchases` brings them back.
    dialog.coming.clear();
    // Must come before the history is read, since it empties the ring when a new day has begun.
    loadFigures();
    dialog.history = readPurchases();
    auto list = window->child<TableView>("history");
    list->count = [] { return int(dialog.history.size()); };
    list->fill = fillRow;
    list->reload();
    list->scrollToRow(int(dialog.history.size()));
    refresh();
    window->every(1, refresh);
    handleBuyMoneyCallBack = handleReply;
    // A new VIP level can change the day's limit, so the figures are computed again before they
    // are drawn.
    DianJinTip_VipLevelUp_RefreshShow = [](int) {
        loadFigures();
        refresh();
    };
    window->onExit.push_back([] {
        handleBuyMoneyCallBack = nullptr;
        DianJinTip_VipLevelUp_RefreshShow = nullptr;
    });
}

void loadBuyMoney() {
    bindHandler("QVMenu0203_02", [](Node&) { buy(1); });
    bindHandler("QVMenu0203_03", [](Node&) { buy(10); });
}
