// The screens of goals with rewards: those of a player's first days, with a final reward, and those of a festival.
#include "dialogs/currencies.h"
#include "items/package_mgr.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "runtime/game_clock.h"
#include "shop/activities/activity_requests.h"
#include "shop/activities/activity_screens.h"
#include "shop/activities/activity_view.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

namespace {

class FinalGoalReward : public ActivityView {
public:
    FinalGoalReward() : ActivityView("QVGui72.05", "QVGui72.05") {
        on("claimFinal", &FinalGoalReward::claim);
        fill(GetSuperActivityFinalRewardCallBack, &View::refresh);
        repeatEvery(1, [this] {
            const Duration left = getTimeFromSeconed(wait());
            child<Label>("wait")->set(wait() <= 0 ? "当前时间可领取，凌晨5点截止"
                                                  : std::to_string(left.days) + "天" + std::to_string(left.hours) +
                                                        "小时" + std::to_string(left.min) + "分" +
                                                        std::to_string(left.sec) + "秒后可领取，限当天");
        });
    }

    void refresh() override {
        const auto [done, all] = countGoals(hasActivityEvent);
        const int64_t tier = reachedTier(), next = std::min(tier + 1, SuperActivityFinal.size());
        const bool taken = hasActivityEvent(COOL_SUPER_ACTIVITY_GIFT);
        child<Label>("reached")->set("已达到进度：" + std::to_string(100 * done / all) + "%");
        child<Label>("needed")->set("需达到进度：" + std::to_string(100 * SuperActivityFinal[next].needs() / all) +
                                    "%");
        child<Progress>("goals")->part = double(done) / double(all);
        child("goals")->child<Label>("text")->set(std::to_string(done) + "/" + std::to_string(all));
        showActivityRewards(*this, "now", SuperActivityFinal[tier].rewards);
        showActivityRewards(*this, "next", SuperActivityFinal[next].rewards);
        if ((taken || tier == SuperActivityFinal.size()) && std::exchange(child("ahead")->visible, false))
            stretchWindow(*child("body"), ABOVE_NEXT_TIER, -NEXT_TIER);
        child("nothing")->visible = tier == 0;
        child("stamp")->visible = taken;
        child("claim")->visible = child("wait")->visible = !taken;
        child<Button>("claim")->enabled = tier > 0 || wait() > 0;  // a tap before the claim time shows a message
    }

private:
    // Position and height of the part of the window that shows the next tier of rewards.
    static constexpr double ABOVE_NEXT_TIER = 160, NEXT_TIER = 88;
    // The tier of the final reward. It rises by one with every ten claimed goals, until the player takes the reward.
    // The reward's event then holds the number of goals that counted; in older saves it holds only 1.
    static int64_t reachedTier() {
        const int64_t counted = valueOfEvent(COOL_SUPER_ACTIVITY_GIFT);
        return (counted > 1 ? counted : countGoals(hasActivityEvent).claimed) / 10;
    }
    static int64_t wait() { return std::max<int64_t>(GetTimeTran(FIRST_WEEK_OVER, GetRegistTime()) - gameTime(), 0); }

    void claim() {
        const int goals = goalsToClaim();
        if (wait() > 0) showTip("领取时间还未到");
        else if (goals == 0) GetSuperActivityFinalReward();
        else
            showEnterTip("还有" + std::to_string(goals) + "个达成的目标未领，不计入大奖。\n仍要现在领取大奖吗？", {},
                         GetSuperActivityFinalReward);
    }
};

class FirstDaysGoals : public ActivityView {
public:
    FirstDaysGoals(int category, int tab)
        : ActivityView("QVGui72.02", "gui7202Table.gamelayer"), category(category), tab(tab) {
        for (int n = 1; n <= CATEGORIES; ++n) on("QVMenu7202_0" + std::to_string(n), [this, n] { choose(n, 1); });
        for (int n = 1; n <= TABS; ++n)
            on("QVMenu7202_2" + std::to_string(n - 1), [this, n] { choose(this->category, n); });
        on("QVMenu7202_04_01", [this](int goal) { GetSuperActivityReward(this->category, this->tab, goal); });
        on("QVMenu7202_07", [] { openView<FinalGoalReward>(); });
        fill(GetSuperActivityRewardCallBack, &FirstDaysGoals::claimed);
        repeatEvery(1, [this] {
            showStatus("剩余 [sun]" + GetStrRemainingTime(GetTimeTran(FIRST_WEEK_OVER + 1, GetRegistTime())) + "[/]");
        });
    }

    void refresh() override {
        showBanner("chest.red", "开服狂欢",
                   hasActivityEvent(COOL_SUPER_ACTIVITY_GIFT) ? "终极大奖已领取，达成的目标仍可领奖"
                                                              : "目标奖励领得越多，终极大奖越丰厚");
        selectTab("category", category);
        for (int n = 1; n <= CATEGORIES; ++n) {
            child("lock" + std::to_string(n))->visible = !hasOpened(n);
            child("categoryPoint" + std::to_string(n))->visible = goalsToClaim(n) > 0;
        }
        selectTab("part", tab);
        child("finalPoint")->visible = isFinalGoalRewardDue();
        for (int n = 1; n <= TABS; ++n) {
            const RewardTable* list = goalList(category, n);
            child("partPoint" + std::to_string(n))->visible = goalsToClaim(category, n) > 0;
            auto button = child<Button>("part" + std::to_string(n));
            button->visible = list != nullptr;
            if (list) button->setText((*list)[1].text);
        }
        const RewardTable& goals = *goalList(category, tab);
        std::vector<ClaimRow> rows;
        for (int n = 1; n < goals.size(); ++n)
            rows.push_back({n, goals[n + 1].text, goals[n + 1].rewards, CheckSuperActivitySatisfied(category, tab, n)});
        showClaims("QVMenu7202_04_01", rows);
    }

private:
    static constexpr int CATEGORIES = 6, TABS = 3;
    static bool hasOpened(int category) { return isGoalCategoryOpen(category, GetRegistTime(), gameTime()); }
    void closed() override { closeView<FinalGoalReward>(); }

    void choose(int chosenCategory, int chosenTab) {
        constexpr std::array OPENS{"第二天开启", "第三天开启", "第四天开启", "第五天开启"};
        if (!hasOpened(chosenCategory)) return showTip(OPENS.at(size_t(chosenCategory - 3)));
        category = chosenCategory, tab = chosenTab;
        clearRows("claims");
        refresh();
    }

    int category, tab;
};

class FestivalGoalsView : public ActivityView {
public:
    explicit FestivalGoalsView(int first) : ActivityView("QVGui72.10", "gui7210Table.gamelayer"), mode(first) {
        for (int n = FEST_GOALS_SIGN; n <= FEST_GOALS_COST; ++n)
            on("QVMenu7210_0" + std::to_string(n + 1), [this, n] { mode = n, clearRows("claims"), refresh(); });
        on("QVMenu7210_05", [] { gui7120Init(HUB_FESTIVAL_SHOP); });
        on("QVMenu7210_Get", [this](int goal) { GetFestSuperActivityReward(mode, 1, goal); });
        fill(GetFestSuperActivityRewardCallBack, &FestivalGoalsView::claimed);
        fill(buyItemInFestShopRefreshGui7210, &View::refresh);
        showBanner("emblem.lanterns", "节日狂欢", "攒下节日币，到节日商店换好礼");
        repeatEvery(1, [this] {
            // The week of this festival, or of the next one when this is over.
            const ActivityWeek week = announcedWeek("FestShop");
            showStatus(week.runs(gameTime()) ? "剩余 [sun]" + GetStrRemainingTime(week.ends) + "[/]" : "活动已结束");
        });
    }

    void refresh() override {
        selectTab("mode", mode);
        for (int n = FEST_GOALS_SIGN; n <= FEST_GOALS_COST; ++n)
            child("point" + std::to_string(n))->visible = isFestivalGoalDue(n);
        child<Label>("coins")->set(inFestivalCoins(heldGoods(FestShopCostGoodsID)));
        const RewardTable& goals = *festivalGoalList(mode);
        std::vector<ClaimRow> rows;
        for (int n = 1; n <= goals.size(); ++n) {
            rows.push_back({n, goals[n].text, goals[n].rewards, CheckFestSuperActivitySatisfied(mode, n)});
            if (!announcedWeek("FestShop").runs(gameTime())) rows.back().goal.state = ClaimState::NotReached;
        }
        showClaims("QVMenu7210_Get", rows);
    }

private:
    int mode;
};

}  // namespace

void gui7202Init(int category, int tab) {
    goalList(category, tab) ? openView<FirstDaysGoals>(category, tab) : openView<FirstDaysGoals>(1, 1);
}

void gui7210Init(int mode) { openView<FestivalGoalsView>(festivalGoalList(mode) ? mode : FEST_GOALS_SIGN); }
