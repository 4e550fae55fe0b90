// The two hubs of activities. Each has a strip with the tabs that are open today, and the panel of the selected tab.
#include "dialogs/top_bar.h"
#include "login/server_values.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/red_points.h"
#include "quests/task_mgr.h"
#include "quests/welfare.h"
#include "runtime/game_clock.h"
#include "runtime/user_default.h"
#include "shop/activities/activity_rules.h"
#include "shop/activities/activity_screens.h"
#include "shop/activities/activity_tabs.h"
#include "shop/receipts.h"
#include "shop/recharge_table.h"
#include "ui/display.h"

std::string activityPeriodText(int64_t begins, int64_t ends) {
    return dateText(begins, "%m月%d日%H时-") + dateText(ends, "%m月%d日%H时");
}

namespace {

struct HubTab {
    int code;
    const char* name;
    // The numbers of the tab's picture and of its badge. While the tab is selected, it shows the picture with the next
    // number. Badge 0 means that the tab has no badge.
    int icon, badge;
    ActivityPanel (*panel)();
    bool (*isListed)() = nullptr;   // says whether the tab is listed; if empty, it always is
    const char* dayMark = nullptr;  // name of the setting that stores the day on which the tab was last opened
    // Says whether the tab gets a red point; if empty, it never does. Unused chances, such as a free turn, don't count.
    bool (*isDue)() = nullptr;
};

ActivityPanel carnivalPanel() { return make<View>("QVGui71.carnival"); }

ActivityPanel doublePanel() {
    auto panel = make<View>("QVGui71.double");
    const ActivityWeek week = announcedWeek("Double");
    panel->child<Label>("period")->set(activityPeriodText(week.begins, week.ends));
    return panel;
}

bool isChargeListed() {
    for (int row = 1; row <= ChargeCumulationRewardTab.size(); ++row)
        if (isCanGetChargeReward(row) != ClaimState::Taken) return true;
    return false;
}
bool isFestivalListed() { return festivalBegins().has_value(); }
bool isCarnivalListed() { return serverValues.G_Activity_Carnival && isCarnival(gameTime()); }

// clang-format off
const std::vector<HubTab> STANDING_TABS{
    {HUB_WHEEL,     "幸运转盘", 3,  0, wheelPanel},
    {HUB_CARDS,     "超值月卡", 5,  2, monthCardPanel,     nullptr,                     "MONTHCARD", isMonthCardDue},
    {HUB_SHOP,      "特惠商城", 17, 1, discountShopPanel,  GetGui71IsShow_DiscountShop, "SHOP"},
    {HUB_CHARGE,    "累积充值", 1,  1, chargePanel,        isChargeListed,              "CHARGE",    isChargeRewardDue},
    {HUB_COST,      "累积消费", 19, 3, costPanel,          GetGui71IsShow_Cost,         "COST",      isSpendingRewardDue},
    {HUB_MEALS,     "领取体力", 7,  0, mealPanel,          nullptr,                     nullptr,     isMealDue},
    {HUB_VIP_GIFTS, "会员礼包", 9,  1, vipGiftPanel,       GetGui71IsShow_VipGift,      "VIPGIFT"},
    {HUB_FUND,      "超值基金", 11, 2, fundPanel,          GetGui71IsShow_Fund,         "FUND",      isFundRewardDue},
    {HUB_FESTIVAL,  "节日登录", 15, 3, festivalLoginPanel, isFestivalListed,            nullptr,     isFestivalLoginDue},
    {HUB_CARNIVAL,  "嘉年华",   13, 3, carnivalPanel,      isCarnivalListed},
};
const std::vector<HubTab> DAILY_TABS{
    {HUB_WELFARE,        "周一福利", 21, 3, welfarePanel,       GetGui71IsShow_Welfare, "WELFARE", GetIsShowRedPoint_Welfare},
    {HUB_DAILY_SIGN,     "每日登录", 29, 3, dailySignPanel,     GetGui7120IsShow_DailySign, nullptr, isDailySignDue},
    {HUB_DAILY_RECHARGE, "每日充值", 25, 3, dailyRechargePanel, GetGui7120IsShow_DailyRecharge, nullptr, isDailyRechargeDue},
    {HUB_DAILY_COST,     "每日消费", 27, 3, dailyCostPanel,     GetGui7120IsShow_DailyCost, nullptr, isDailyCostDue},
    {HUB_DOUBLE,         "限时双倍", 23, 3, doublePanel,        GetGui7120IsShow_Double},
    {HUB_FESTIVAL_SHOP,  "节日商店", 31, 3, festivalShopPanel,  GetGui7120IsShow_FestShop},
};
// clang-format on

bool isDue(const HubTab& tab) { return tab.isDue && tab.isDue(); }

// A hub. Its tabs are chosen when it opens and don't change after that. Those with something to claim come first. A tab
// that isn't listed can still be opened by its code.
class ActivityHub : public View {
public:
    ActivityHub(const std::string& stackName, const std::vector<HubTab>& tabs, int asked) : View("QVGui71", stackName) {
        on("Gui71Close", &View::close);
        onRow("chooseActivity", [this](int row) { choose(*listed[size_t(row - 1)]); });
        runTopBar(*this, true);
        watch(GetBasicInfo());
        watch(GetCooldownMgr());
        watch(GetTaskMgr());
        for (const HubTab& tab : tabs) {
            if (!tab.isListed || tab.isListed()) listed.push_back(&tab);
            if (tab.code == asked) shown = &tab;
        }
        std::ranges::stable_partition(listed, [](auto* tab) { return isDue(*tab); });
        if (!shown && !listed.empty()) shown = listed[0];
    }

    void refresh() override { showRows("tabs", listed.size(), &ActivityHub::showTab); }

private:
    void opened() override {
        if (shown) choose(*shown);
        if (const auto place = std::ranges::find(listed, shown); place != listed.end())
            child<TableView>("tabs")->scrollToRow(std::max(int(place - listed.begin()) - 2, 1));
    }

    void choose(const HubTab& tab) {
        shown = &tab;
        child("page")->removeChildren();
        child("page")->add(tab.panel());
        refresh();
        if (tab.dayMark) markSeen(std::string("lastShowRedPointDay_") + tab.dayMark);
    }

    void showTab(Node& node, int row) {
        const HubTab& tab = *listed[size_t(row - 1)];
        const int icon = tab.icon + (&tab == shown);
        node.child<Sprite>("icon")->show((icon < 10 ? "QVUI71.01_0" : "QVUI71.01_") + std::to_string(icon) + ".png");
        node.child<Label>("name")->set(tab.name);
        node.child<Label>("name")->colour = colourOf(&tab == shown ? "sun" : "paper");
        node.child("flag")->visible = tab.badge != 0;
        if (tab.badge) node.child<Sprite>("flag")->show(getGui71FlagSpriteFrame(tab.badge));
        node.child("due")->visible = isDue(tab);
    }

    static void markSeen(const std::string& setting) { LuaUserDefault.isFirstOnDay(setting, gameDayOf(gameTime())); }

    std::vector<const HubTab*> listed;
    const HubTab* shown = nullptr;
};

struct StandingHub : ActivityHub {
    explicit StandingHub(int tab) : ActivityHub("gui71Table.gamelayer", STANDING_TABS, tab) {}
    // Players buy month cards in this hub. If a payment still waits for the server when the hub closes, the receipt is
    // sent again without blocking the player.
    void close() override {
        View::close();
        resendReceiptQuietly();
    }
};

struct DailyHub : ActivityHub {
    explicit DailyHub(int tab) : ActivityHub("gui7120Table.gamelayer", DAILY_TABS, tab) {}
};

}  // namespace

bool isActivityListed(HubTabCode code) {
    for (auto* tabs : {&STANDING_TABS, &DAILY_TABS})
        for (const HubTab& tab : *tabs)
            if (tab.code == code) return !tab.isListed || tab.isListed();
    return false;
}

bool isStandingHubDue() { return std::ranges::any_of(STANDING_TABS, isDue); }
bool isDailyHubDue() { return std::ranges::any_of(DAILY_TABS, isDue); }

void gui71Init(int tab) {
    if (!findView<StandingHub>()) openView<StandingHub>(tab);
}

void gui7120Init(int tab) {
    if (!findView<DailyHub>()) openView<DailyHub>(tab);
}
