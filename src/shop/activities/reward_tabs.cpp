// The tabs of the activity hubs that list rewards in rows.
#include "dialogs/purchases.h"
#include "login/server_values.h"
#include "net/network_wait.h"
#include "profile/cooldown.h"
#include "profile/feature_gates.h"
#include "profile/vip_privileges.h"
#include "quests/task_ids.h"
#include "quests/task_mgr.h"
#include "quests/welfare.h"
#include "runtime/game_clock.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_tabs.h"
#include "shop/activities/activity_view.h"
#include "shop/gift_rules.h"
#include "shop/recharge.h"
#include "shop/recharge_table.h"
#include "shop/vip_screen.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

// The base of all tabs that list rewards: a banner with rows below it.
class ListPanel : public ActivityView {
protected:
    ListPanel(const std::string& picture, const std::string& title, const std::string& note)
        : ActivityView("QVGui71.list") {
        on("QVMenu71_08", [] { gui51Init(); });
        showBanner(picture, title, note);
    }

    void offerRecharge() { child("recharge")->visible = true; }
    void sayWhyEmpty(const std::string& why) { child<Label>("why")->set(why); }
};

// ---- Tabs for paying players

std::string currentVipText() { return "当前 [sun]VIP" + std::to_string(GetVipLevel(GetBasicInfo().unit)) + "[/]"; }

class VipGiftPanel : public ListPanel {
public:
    VipGiftPanel() : ListPanel("chest.red", "会员礼包", "每级VIP限购一份") {
        on("QVMenu7105_01", &VipGiftPanel::buy);
        fill(handleGetVipGiftReward2, &VipGiftPanel::answered);
        offerRecharge();
    }

    void refresh() override {
        constexpr int BEST_BUY = 4;
        showStatus(currentVipText());
        std::vector<ClaimRow> rows;
        // Marks the first gift that is left; its button can be tapped even if the player's level is too low.
        bool first = true;
        for (int level = 1; level <= VipGift.size(); ++level) {
            const RewardTier& gift = VipGift[level];
            const VipGiftState state = isCanBuyVipGift(level);
            const bool bought = state == VIP_GIFT_BOUGHT, free = gift.need.at(0) == 0;
            const bool onOffer = (!bought && std::exchange(first, false)) || state != VIP_GIFT_LEVEL_TOO_LOW;
            const std::string prices = "  [grey]原价" + std::to_string(gift.need[0]) +
                                       "[/]  现价[pic:SMCommon03_01.png]" + setOff(gift.need.at(1));
            rows.push_back({level,
                            "VIP" + std::to_string(level) + "可购买" + (free ? "  [jade]免费[/]" : prices),
                            gift.rewards,
                            {claimState(bought, onOffer)},
                            free ? "领取" : "购买",
                            level == BEST_BUY ? "超值" : "",
                            true});
        }
        showClaims("QVMenu7105_01", rows);
    }

private:
    void buy(int level) {
        const VipGiftState state = isCanBuyVipGift(level);
        if (state == VIP_GIFT_LEVEL_TOO_LOW) return ShowVipTip(level, "VIP" + std::to_string(level) + "才能购买");
        if (state == VIP_GIFT_BOUGHT) return showTip("已购买");
        if (checkGold(VipGift[level].need.at(1))) buyVipGift(level);
    }
};

class FundPanel : public ActivityView {
public:
    FundPanel() : ActivityView("QVGui71.fund") {
        on("QVMenu71_20", [this] { turnTo(OWN); });
        on("QVMenu71_24", [this] { turnTo(OWN); });
        on("QVMenu71_21", [this] {
            if (GetGui71IsShow_FreeFund()) turnTo(FOR_ALL);
            else showTip("主公" + std::to_string(OpenLv_FUND) + "级或购买基金后可领取全民福利");
        });
        on("QVMenu71_22", [] { gui51Init(); });
        on("QVMenu71_23", [] {
            if (GetVipLevel(GetBasicInfo().unit) < FUND_VIP) ShowVipTip(FUND_VIP, "VIP3才能购买");
            else payGold(FUND_PRICE, "是否花费钻石购买超值基金？", BuyFund);
        });
        on("QVMenu7106_Fund1", [](int row) { GetFundSelfReward(row); });
        on("QVMenu7106_Fund2", [](int row) { GetFundFreeReward(row); });
        fill(handleGetFundSelfReward, &FundPanel::answered);
        fill(handleGetFundFreeReward, &FundPanel::answered);
        fill(handleBuyFund, [this](int64_t error, const Value& answer) {
            if (refused(error)) return;
            ++serverValues.G_BuyFundPeopleNum;
            showTip("超值基金购买成功！");
            claimed(answer);
        });
    }

    void refresh() override {
        const std::array pages{ownRows(), rowsForAll()};
        selectTab("fund", fundMode);
        for (int page : {OWN, FOR_ALL})
            child("waits" + std::to_string(page))->visible =
                page != fundMode && std::ranges::any_of(pages[size_t(page - 1)], [](const ClaimRow& row) {
                    return row.goal.state == ClaimState::Ready;
                });
        int64_t paidBack = 0;
        for (const RewardTier& tier : FundData.selfReward) paidBack += tier.rewards.at(0).count;
        if (fundMode == OWN)
            showBanner("pack.8", "超值基金",
                       "投入" + std::to_string(FUND_PRICE) + "钻石，共返还" + std::to_string(paidBack));
        else showBanner("pack.5", "全民福利", "买的人越多，人人领得越多");
        showStatus("已有[sun]" + std::to_string(serverValues.G_BuyFundPeopleNum) + "[/]人购买" +
                   (fundMode == OWN ? "  " + currentVipText() : ""));
        child("buy")->visible = child("recharge")->visible = fundMode == OWN && !isHaveBuyFund();
        child("buyToo")->visible = fundMode == FOR_ALL && !isHaveBuyFund();
        showClaims(fundMode == OWN ? "QVMenu7106_Fund1" : "QVMenu7106_Fund2", pages[size_t(fundMode - 1)]);
    }

private:
    enum Page { OWN = 1, FOR_ALL };

    void turnTo(Page page) {
        fundMode = page;
        clearRows("claims");
        refresh();
    }

    static std::vector<ClaimRow> ownRows() {
        std::vector<ClaimRow> rows;
        for (int n = 1; n <= FundData.selfReward.size(); ++n) {
            rows.push_back({n,
                            "达到" + setOff(FundData.selfReward[n].needs()) + "级可领取",
                            FundData.selfReward[n].rewards,
                            {isCanGetFundSelfReward(n)}});
            if (!isHaveBuyFund()) rows.back().waits = "未购买";
        }
        return rows;
    }

    static std::vector<ClaimRow> rowsForAll() {
        std::vector<ClaimRow> rows;
        for (int n = 1; n <= FundData.freeReward.size(); ++n)
            rows.push_back(
                {n,
                 "购买人数达到" + setOff(FundData.freeReward[n].needs()),
                 FundData.freeReward[n].rewards,
                 {isCanGetFundFreeReward(n), serverValues.G_BuyFundPeopleNum, FundData.freeReward[n].needs()}});
        return rows;
    }

    Page fundMode = OWN;
};

class ChargePanel : public ListPanel {
public:
    ChargePanel() : ListPanel("pack.7", "累积充值", "活动时间:永久开启，用零花钱充值") {
        on("claimCharge", [](int row) { GetChageReward(row); });
        fill(GetChageRewardCallBack, &ChargePanel::claimed);
        offerRecharge();
    }

    void refresh() override {
        constexpr int BEST_BUY = 2;
        const RewardTable& tiers = ChargeCumulationRewardTab;
        const int64_t sum = GetBasicInfo().unit.CostSum;
        showStatus("已充值 [sun]" + std::to_string(sum) + "[/] 元");
        child("sum")->visible = true;
        child<Progress>("sum")->part = std::min(double(sum) / double(tiers[tiers.size()].needs()), 1.);
        std::vector<ClaimRow> rows;
        for (int n = 1; n <= tiers.size(); ++n)
            rows.push_back({n,
                            "累积充值达到 " + setOff(tiers[n].needs()) + " 元",
                            tiers[n].rewards,
                            {isCanGetChargeReward(n), sum, tiers[n].needs()},
                            "领取",
                            n == BEST_BUY ? "超值" : ""});
        showClaims("claimCharge", rows);
    }
};

// Rewards for spending diamonds. The server sends their tiers once the week has begun.
class CostPanel : public ListPanel {
public:
    CostPanel() : ListPanel("pack.5", "累积消费", "活动期间消费钻石，领取稀缺材料") {
        on("QVMenu7111_01", [](int tier) { GetCostActivityReward(tier); });
        fill(handleGetCostActivityReward, &CostPanel::answered);
        fill(handleUpdateCostInfo, &View::refresh);
        fill(handleGetActivityData, [this](int64_t error) { told = !refused(error), refresh(); });
        repeatEvery(1, [this] {
            showStatus(week.isShown(gameTime()) ? "剩余 [sun]" + GetStrRemainingTime(week.ends) + "[/]" : "活动已结束");
            if (week.runs(gameTime()) && !StopShowCloseTip() && !std::exchange(asked, true)) GetActivityData();
        });
    }

    void refresh() override {
        std::vector<ClaimRow> rows;
        for (int n = 1; told && week.runs(gameTime()) && n <= int(Cost_Activity_Data.size()); ++n) {
            const GoalState goal = isCanGetCostReward(n);
            rows.push_back({n, "累积消费" + setOff(goal.need) + "钻", rewardsOf(at(Cost_Activity_Data, n)), goal});
        }
        sayWhyEmpty(gameTime() < week.begins ? "活动即将开始\n" + activityPeriodText(week.begins, week.ends)
                    : week.runs(gameTime())  ? ""
                                             : "活动已结束");
        showClaims("QVMenu7111_01", rows);
    }

private:
    static std::vector<Reward> rewardsOf(const Value& tier) {
        std::vector<Reward> rewards;
        for (int n = 1; at(tier, n).is_object(); ++n) {
            const Value& entry = at(tier, n);
            rewards.push_back({kindOfWord(text(field(entry, "mtype"))), integer(field(entry, "propID")),
                               integer(field(entry, "num"))});
        }
        return rewards;
    }

    const ActivityWeek week = announcedWeek("Cost");
    bool asked = false, told = false;
};

// ---- Tabs for daily visits

class FestivalLoginPanel : public ActivityView {
public:
    FestivalLoginPanel() : ActivityView("QVGui71.days") {
        showBanner("emblem.lanterns", "节日登录", "佳节七日，当天登录即有当天的好礼");
        on("claimFestivalDay", [](int day) { GetFestReward(day); });
        fill(GetFestRewardCallback, &FestivalLoginPanel::claimed);
    }

    void refresh() override {
        const auto begins = festivalBegins();
        showStatus(begins ? activityPeriodText(*begins, *begins + FestRewardTab.size() * ONE_DAY_SEC) : "");
        child<Label>("why")->set(begins ? "" : "活动已结束");
        std::vector<ClaimRow> rows;
        for (int day = 1; begins && day <= FestRewardTab.size(); ++day) {
            const int64_t state = valueOfEvent(festivalDayEvent(*begins, day)), opens = GetTimeTran(day, *begins);
            const bool missed = state == 0 && gameTime() >= opens + ONE_DAY_SEC;
            rows.push_back(
                {day,
                 "第" + setOff(day) + "天",
                 FestRewardTab[day].rewards,
                 {claimState(state == FESTIVAL_DAY_CLAIMED, state == FESTIVAL_DAY_WAITS && gameTime() >= opens)}});
            if (missed) rows.back().waits = "已错过";
        }
        showDays("claimFestivalDay", rows);
    }
};

// ---- Tabs with periods of eight days

std::string periodOfEvent(int64_t id) {
    const CooldownRecord* event = GetCooldownMgr().GetCoolDownInfoByID(id);
    return event ? activityPeriodText(event->OccurTime, event->EndTime + 1) : "活动已结束";
}

class DailySignPanel : public ActivityView {
public:
    DailySignPanel() : ActivityView("QVGui71.days") {
        showBanner("chest.gold", "每日登录", "每天签到一次，好礼领七天");
        on("QVMenu7120_DailySign", [] { DailySign(); });
        fill(handleDailySign, &DailySignPanel::answered);
    }

    void refresh() override {
        showStatus(periodOfEvent(COOL_DAILY_SIGN));
        const RewardTable& days = GetDailySignConfigData();
        std::vector<ClaimRow> rows;
        for (int day = 1; GetGui7120IsShow_DailySign() && day <= days.size(); ++day)
            rows.push_back(
                {day, "累积签到" + setOff(day) + "天", days[day].rewards, {signDayState(COOL_DAILY_SIGN, day)}});
        showDays("QVMenu7120_DailySign", rows);
    }
};

// A tab about the diamonds that the player has bought, or spent, today.
struct DailySum {
    const char *picture, *name, *asks, *handler;
    int64_t event;
    const RewardTable& (*tiers)();
    GoalState (*state)(int tier);
    void (*claim)(int tier);
    Slot<int64_t, Value>&claimAnswered, &sumChanged;
};

class DailySumPanel : public ListPanel {
public:
    explicit DailySumPanel(const DailySum& sum) : ListPanel(sum.picture, sum.name, "每日5点重新累计"), sum(sum) {
        on(sum.handler, [claim = sum.claim](int tier) { claim(tier); });
        fill(sum.claimAnswered, &DailySumPanel::answered);
        fill(sum.sumChanged, &View::refresh);
        if (sum.event == COOL_DAILY_RECHARGE) offerRecharge();
    }

    void refresh() override {
        showStatus(periodOfEvent(sum.event));
        std::vector<ClaimRow> rows;
        for (int n = 1; hasActivityEvent(sum.event) && n <= sum.tiers().size(); ++n)
            rows.push_back({n, sum.asks + setOff(sum.tiers()[n].needs()) + "钻", sum.tiers()[n].rewards, sum.state(n)});
        showClaims(sum.handler, rows);
    }

private:
    const DailySum sum;
};

class WelfarePanel : public ListPanel {
public:
    WelfarePanel() : ListPanel("chest.purple", "周一福利", "每周一5点至周三5点，完成任务领好礼") {
        on("QVMenu7112_01", [](int task) { GetTaskMgr().getWelfareReward(task); });
        fill(handleGetWelfareReward, &WelfarePanel::answered);
        fill(handleUpdateWelfare, &View::refresh);
        repeatEvery(1,
                    [this] { showStatus("剩余 [sun]" + GetStrRemainingTime(welfareDays(gameTime()).ends) + "[/]"); });
    }

    void refresh() override {
        std::vector<ClaimRow> rows;
        for (const WelfareTask& task : getWelfareTable())
            rows.push_back({int(task.TaskID),
                            task.strTab.at(0).text + setOff(task.per2) + task.strTab.at(2).text,
                            welfareRewards(task.TaskID - WelfareID(0), GetWelfareActivityCount()),
                            {claimState(task.isHaveGet, task.isFinished()), task.per1, task.per2}});
        sayWhyEmpty(rows.empty() ? "下周一再来吧" : "");
        showClaims("QVMenu7112_01", rows);
    }
};

}  // namespace

ActivityPanel vipGiftPanel() { return make<VipGiftPanel>(); }
ActivityPanel fundPanel() { return make<FundPanel>(); }
ActivityPanel chargePanel() { return make<ChargePanel>(); }
ActivityPanel costPanel() { return make<CostPanel>(); }
ActivityPanel festivalLoginPanel() { return make<FestivalLoginPanel>(); }
ActivityPanel dailySignPanel() { return make<DailySignPanel>(); }
ActivityPanel welfarePanel() { return make<WelfarePanel>(); }

ActivityPanel dailyRechargePanel() {
    return make<DailySumPanel>(DailySum{"pack.6", "每日充值", "当日累积充值", "QVMenu7120_DailyRecharge",
                                        COOL_DAILY_RECHARGE, GetDailyRechargeConfigData, isCanGetDailyRechargeReward,
                                        GetDailyRechargeReward, handleGetDailyRechargeReward, handleBuy7120});
}

ActivityPanel dailyCostPanel() {
    return make<DailySumPanel>(DailySum{"pack.4", "每日消费", "当日累积消费", "QVMenu7120_DailyCost", COOL_DAILY_COST,
                                        GetDailyCostConfigData, isCanGetDailyCostReward, GetDailyCostReward,
                                        handleGetDailyCostReward, handleUpdateDailyCostInfo});
}
