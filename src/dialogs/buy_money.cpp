// The dialog in which players buy gold coins for diamonds, once or ten times. It also lists the day's last ten
// purchases.
#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "home/town/town.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_tables.h"
#include "runtime/user_default.h"
#include "shop/prices.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {
constexpr int BuyMoneyRecordMaxCount = 10;
constexpr double BETWEEN_PURCHASES = .3;

// ---- The last purchases. They are stored in ten entries of the player's settings, which are reused in turn

struct Purchase {
    int64_t cost = 0, get = 0, multiple = 1;
};

struct Ring {
    int start = int(LuaUserDefault.getIntegerForKey("buyMoneyRecordStartIndex"));
    int end = int(LuaUserDefault.getIntegerForKey("buyMoneyRecordEndIndex"));

    int size() const { return start == 0 || end == 0 ? 0 : end < start ? BuyMoneyRecordMaxCount : end - start + 1; }
    // Moves `end` to the entry for the next purchase.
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

// ---- The dialog in which players buy gold coins

class BuyMoneyView : public View {
public:
    BuyMoneyView() : View("QVGui02.03", "DianJinTip"), recordData(readPurchases()) {
        on("QVMenu0203_01", &View::close);
        on("QVMenu0203_02", [this] { buy(1); });
        on("QVMenu0203_03", [this] { buy(MANY); });
        fill(handleBuyMoneyCallBack, &BuyMoneyView::bought);
        child("top")->child("toggle")->visible = bool(gui01_Table->gameLayer);  // the bar's menu is only needed in town
        watch(GetBasicInfo());
        repeatEvery(1, &BuyMoneyView::refresh);  // a new day may begin while the dialog is open
        showHistory();
    }

    void refresh() override {
        loadFigures();
        child<Label>("left")->set(std::to_string(left()) + "/" + std::to_string(maxCount));
        child<Label>("cost")->set(cost);
        child<Label>("get")->set(get);
        child("one")->child<Label>("price")->set(DIAMONDS + std::to_string(cost));
        // The button for ten purchases buys fewer if the day's limit or the player's diamonds don't allow ten. For a
        // single one there is only the other button.
        const Value purchases = nextPurchases(MANY);
        const bool fewer = !purchases.empty() && purchases.size() < MANY;
        constexpr double LEFT = 80, MIDDLE = 148;
        auto many = child<Button>("many");
        many->visible = purchases.size() != 1;
        child("one")->position.x = many->visible ? LEFT : MIDDLE;
        many->setText(fewer ? "点金" + std::to_string(purchases.size()) + "次" : "点金十次");
        many->child<Label>("price")->set(purchases.empty() ? "" : DIAMONDS + std::to_string(sumOf(purchases)));
        // Without a price, the text is centred on the button.
        many->label()->position.y = purchases.empty() ? many->size.h / 2 : child<Button>("one")->label()->position.y;
        child("empty")->visible = recordData.empty();
        showPVEBasicInfor(*child("top"));
    }

private:
    static constexpr size_t MANY = 10;
    static inline const std::string DIAMONDS = "[pic:SMCommon03_01.png]";

    int64_t left() const { return std::max<int64_t>(maxCount - count, 0); }

    void loadFigures() {
        auto& player = GetBasicInfo().unit;
        auto* today = GetCooldownMgr().GetCoolDownInfoByID(COOL_BUY_MONEY);
        if (!today && Ring().size() > 0) {  // the list of purchases starts anew each day
            Ring{0, 0}.save();
            recordData.clear();
            showHistory();
        }
        maxCount = GetDianJinMaxCount(player);
        count = today ? today->value() : 0;
        cost = DianJinCostData[std::min(count + 1, maxCount)];
        get = moneyForGold(player.RoleLV);
    }

    void showHistory() {
        showRows("history", recordData.size(), &BuyMoneyView::fillRow);
        child<TableView>("history")->scrollToRow(int(recordData.size()));
    }

    void fillRow(Node& row, int number) {
        const Purchase& one = recordData[size_t(number - 1)];
        row.child<Label>("cost")->set(one.cost);
        row.child<Label>("get")->set(one.get);
        auto badge = row.child<Sprite>("multiple");
        badge->visible = one.multiple > 1;
        if (badge->visible) badge->show(one.multiple == 2 ? "QVUI16_22.png" : "QVUI16_21.png");
    }

    // Returns up to `wanted` purchases, as far as the day's limit and the player's diamonds allow.
    Value nextPurchases(int64_t wanted) const {
        int64_t budget = GetBasicInfo().unit.Gold;
        Value purchases = Value::array();
        for (int64_t n = count + 1; n <= count + std::min(wanted, left()); ++n) {
            const int64_t price = DianJinCostData[n];
            if (price > budget) break;
            budget -= price;
            purchases.push_back({{"cost", price}, {"get", get}, {"flag", n}});
        }
        return purchases;
    }

    static int64_t sumOf(const Value& purchases) {
        int64_t sum = 0;
        for (const Value& purchase : purchases) sum += integer(field(purchase, "cost"));
        return sum;
    }

    void buy(int64_t wanted) {
        if (!coming.empty()) return;
        refresh();
        if (left() == 0) return showSpentLimit("主公，今日点金次数已经全部用完");
        if (!checkGold(cost)) return;
        // The game asks first, because a single purchase already takes the diamonds of several days.
        const Value purchases = nextPurchases(wanted);
        ShowGoldCostTip("是否花费钻石点金" + std::to_string(purchases.size()) + "次？", sumOf(purchases), {},
                        whileOpen([purchases] { GetBasicInfo().BuyMoneyWithGold(purchases); }));
    }

    void bought(int64_t error, const Value& extra) {
        // A friend's server may answer again while the purchases of its first answer are still being shown.
        if (!coming.empty() || refused(error)) return;
        for (auto& one : field(extra, "buyData"))
            coming.push_back(
                {integer(field(one, "cost")), integer(field(one, "get")), integer(field(one, "multiple"), 1)});
        if (coming.empty()) return;
        writePurchases(coming);  // the purchases are saved at once, in case the dialog closes early
        play(coming.size() == 1 ? "Timeline2" : "Timeline3");
        after(BETWEEN_PURCHASES, [this] { showNext(); });
    }

    void showNext() {
        const Purchase one = coming.front();
        coming.erase(coming.begin());
        recordData.push_back(one);
        if (recordData.size() > BuyMoneyRecordMaxCount) recordData.erase(recordData.begin());
        showTips2("x" + std::to_string(one.get), int(one.multiple), shared_from_this());
        refresh();
        showHistory();
        // The new row slides in from below.
        auto list = child<TableView>("history");
        list->scrollTo(list->offset() - Vec2{0, list->rowSize(1).h});
        list->scrollToRow(int(recordData.size()), true);
        if (!coming.empty()) after(BETWEEN_PURCHASES, [this] { showNext(); });
    }

    // Purchases that are shown, and those that were bought but aren't shown yet.
    std::vector<Purchase> recordData, coming;
    int64_t maxCount = 0, count = 0, cost = 0, get = 0;
};
}  // namespace

void showSpentLimit(const std::string& atHighestLevel) {
    auto& player = GetBasicInfo().unit;
    if (GetIsMaxVipLevel(player)) return showTip(atHighestLevel);
    const int next = GetNextVipLevel(player);
    ShowVipTip(next, "VIP" + std::to_string(next) + "可增加次数");
}

void ShowBuyMoneyTip() { openView<BuyMoneyView>(); }
