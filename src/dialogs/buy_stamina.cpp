// The dialogs in which players buy stamina, or drink potions from the bag, and buy skill points.
#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/vip_tables.h"
#include "runtime/repository.h"
#include "shop/activities/activity_rules.h"
#include "shop/prices.h"
#include "shop/vip_screen.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

void ShowBuyGoldTip() { gui51Init(); }

namespace {
const std::string SPENT = "主公，今日购买次数已经全部用完";

struct Figures {
    int64_t maxCount = 0, count = 0;
    int64_t left() const { return std::max<int64_t>(maxCount - count, 0); }
    int64_t next() const { return std::min(count + 1, maxCount); }  // the next purchase, whose price is shown
};

int64_t boughtToday(int64_t event) {
    auto* today = GetCooldownMgr().GetCoolDownInfoByID(event);
    return today ? today->value() : 0;
}

class BuyStaminaView : public View {
public:
    BuyStaminaView() : View("QVGui02.02", "gui0202Table.gamelayer") {
        on("QVMenu0202_01", &View::close);
        on("QVMenu0202_02", &BuyStaminaView::buy);
        onRow("QVMenu0209_01", [](int bottle) { GetBasicInfo().UseStaminaBottle(bottle); });
        fill(handleBuyStaminaCallBack, [this](int64_t error) { answered(error, "购买成功"); });
        fill(handleUseStaminaBottleCallBack, [this](int64_t error) { answered(error, "使用成功"); });
        watch(GetBasicInfo());
        watch(GetCooldownMgr());
        repeatEvery(1, &BuyStaminaView::refresh);  // stamina grows with time
    }

    void refresh() override {
        const Figures today = figures();
        child<Label>("left")->set(std::to_string(today.left()) + "/" + std::to_string(today.maxCount));
        child<Label>("cost")->set(staminaPrice(today.next()));
        child<Label>("get")->set(BUY_STAMINA_GET);
        child("half")->visible = today.count == 0;
        child<Label>("stamina")->set(staminaText());
        showRows("bottles", StaminaBottleIDTable.size(), fillBottle);
    }

private:
    static Figures figures() { return {GetBuyStaminaMaxCount(GetBasicInfo().unit), boughtToday(COOL_BUY_STAMINA)}; }

    static void fillBottle(Node& row, int number) {
        const int id = StaminaBottleIDTable[size_t(number - 1)];
        auto goods = Repository.Goods[id];
        const int64_t count = heldCount(id);
        row.child<Plate>("icon")->show(GetSF(goods->Icon), goods->Quality);
        row.child<Label>("name")->set(goods->Name);
        row.child<Label>("count")->set("X" + std::to_string(count));
        row.child<Label>("note")->set("使用后恢复" + std::to_string(goods->Value) + "点体力");
        row.child<Button>("use")->enabled = count > 0;
    }

    void buy() {
        if (figures().left() == 0) return showSpentLimit(SPENT);
        const int64_t cost = staminaPrice(figures().next());
        const auto pay = [cost] {
            if (checkGold(cost)) GetBasicInfo().BuyStaminaWithGold(BUY_STAMINA_GET, cost);
        };
        // A meal gives as much stamina as a purchase.
        if (isMealDue()) ShowGoldCostTip("活动中有免费体力可领，仍要购买吗？", cost, {}, whileOpen(pay));
        else pay();
    }

    void answered(int64_t error, const char* success) {
        if (!refused(error)) showTip(success);
    }
};

class BuySkillPointsView : public View {
public:
    BuySkillPointsView() : View("QVGui33.02") {
        blockTouches();
        on("QVMenu3302_01", &BuySkillPointsView::buy);
        on("QVMenu3302_02", &View::close);
        fill(handleBuySkillPointCallBack, &BuySkillPointsView::bought);
        watch(GetBasicInfo());
        watch(GetCooldownMgr());
    }

    void refresh() override {
        child<Label>("text")->set("购买20点技能点需要花费：" + std::to_string(skillPointPrice(figures().next())) +
                                  "钻石\n是否继续？（今日还可购买" + std::to_string(figures().left()) + "次）");
    }

private:
    static Figures figures() {
        return {GetBuySkillPointMaxCount(GetBasicInfo().unit), boughtToday(COOL_BUY_SKILLPOINT)};
    }

    void buy() {
        if (figures().left() == 0)
            return GetVipLevel(GetBasicInfo().unit) < 2 ? offerSecondLevel() : showSpentLimit(SPENT);
        const int64_t cost = skillPointPrice(figures().next());
        if (checkGold(cost)) GetBasicInfo().BuySkillPointWithGold(BUY_SKILLPOINT_GET, cost);
    }

    // VIP level 1 allows no more purchases than level 0, so level 2 is offered.
    static void offerSecondLevel() { ShowVipTip(2, "VIP2可增加次数"); }

    void bought(int64_t error) {
        if (refused(error)) return;
        showTip("购买成功");
        close();
    }
};
}  // namespace

void ShowBuyStaminaTip() { openView<BuyStaminaView>(); }
void ShowBuySkillPointTip() { openView<BuySkillPointsView>(); }
