// The windows of the two activity levels. They show the rules, the plays left, the week's total result and the rewards
// for it.
#include "net/connection.h"
#include "profile/cooldown.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/user_default.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace puzzle {
namespace {

const char* ruleOf(const Activity& activity) {
    return activity.level == ENERGY_LEVEL
               ? "在限定步数内尽量多地收集能量。每天免费挑战3次，奖励每周一重置。"
               : "拦住路上的小恶魔，坚持得越久分数越高。周六、周日每天免费挑战3次，奖励每周一重置。";
}

class ActivityRankingView : public View {
public:
    ActivityRankingView() : View("Gui32.rank", "activityRanking") {
        on("tab", &ActivityRankingView::ask);
        for (int tab = 1; tab <= int(TABS.size()); ++tab)
            fill(*TABS[size_t(tab - 1)].answer, [=, this](const std::vector<Ranked>& rows) {
                if (tab == chosen) showRanking(rows);
            });
    }

private:
    struct Tab {
        void (*request)(int64_t activity);
        Slot<std::vector<Ranked>>* answer;
    };
    static constexpr std::array<Tab, 4> TABS{{{RequestGetFriendActRank, &getFriendActRankCallback},
                                              {RequestGetGlobleActRank, &getGlobleActRankCallback},
                                              {RequestGetFriendLastActRank, &getFriendLastActRankCallback},
                                              {RequestGetGlobleLastActRank, &getGlobleLastActRankCallback}}};

    void opened() override { ask(1); }

    void ask(int tab) {
        selectTab("tab", chosen = tab);
        clearRows("places");
        child<Label>("none")->set(CheckNetConnected() ? "正在获取排名…" : "亲，联网状态下才能获取排名哦~");
        if (CheckNetConnected()) TABS[size_t(tab - 1)].request(ROAD_LEVEL);
    }

    void showRanking(const std::vector<Ranked>& rows) {
        child<Label>("none")->set(rows.empty() ? "还没有人上榜" : "");
        showRows("places", rows.size(),
                 [rows](Node& node, int row) { showRanked(node, rows[size_t(row - 1)], size_t(row)); });
    }

    int chosen = 1;
};

class ActivityLevelView : public View {
public:
    explicit ActivityLevelView(const Activity& activity)
        : View("Gui31", "activityLayer"), activity(activity), ladder(activity.mainLadder()) {
        on("start", [this] { startPuzzleLevel(this->activity.level); });
        on("claim", [this] { getActivityTier(this->activity.level, ladder); });
        on("ladder", [this](int tab) { ladder = Ladder(tab - 1), clearRows("tiers"), refresh(); });
        on("ranking", [] { openView<ActivityRankingView>(); });
        fill(levelStartCallback, &ActivityLevelView::started);
        fill(activityTierCallback, [](const Value& extra) { showGains(extra); });
        watch(GetCooldownMgr());
        repeatEvery(1, &ActivityLevelView::showCost);  // endless energy may end while the window is open
    }

    void refresh() override {
        const int64_t total = flagOfEvent(activity.weekEvent, totalFlag(ladder)),
                      claimed = flagOfEvent(activity.weekEvent, claimedFlag(ladder));
        const bool road = activity.level == ROAD_LEVEL;
        child<Label>("title")->set(nameOfLevel(activity.level));
        child<Label>("rule")->set(ruleOf(activity));
        child("ladders")->visible = child("ranking")->visible = child("road")->visible = road;
        child("energyTiers")->visible = child("space")->visible = !road;
        selectTab("ladder", ladder + 1);
        for (Ladder one : {BY_SCORE, BY_COLLECTED})
            child("ladder" + std::to_string(one + 1) + "_point")->visible = activityTierReached(activity, one);
        child<Label>("best")->set("本周累计：" + std::to_string(total));
        showCost();
        const RewardTable* tiers = activity.tiers[ladder];
        showRows("tiers", size_t(tiers->size()), [=](Node& node, int row) {
            // Players claim the rewards in order. The claimed ones stand last, so that the next one is in sight.
            const int64_t place = (row - 1 + claimed) % tiers->size() + 1;
            const RewardTier& tier = (*tiers)[place];
            node.child<Label>("needs")->set(tier.needs());
            showRewards(*node.child("pay"), tier.rewards, 30);
            const bool reached = total >= tier.needs();
            node.child<Label>("ahead")->set(reached ? "" : std::to_string(total) + "/" + std::to_string(tier.needs()));
            node.child("claim")->visible = reached;
            node.child<Button>("claim")->enabled = place == claimed + 1;
            node.child<Button>("claim")->setText(place <= claimed ? "已领取" : "领取");
        });
    }

    void close() override {
        View::close();
        if (isMapOpen()) return;
        if (PGameData->gameFail) PGameData->wayPoint = 0, returnToMap();
        else pveReOpenTimeType();
    }

private:
    void opened() override {
        refresh();
        fitWindowToRows(*child("body"), *child<TableView>("tiers"));
    }

    void showCost() {
        const int64_t plays = flagOfEvent(COOL_STARWAR, activity.plays);
        child<Label>("plays")->set(plays > 0 && !hasEndlessEnergy() ? "今日免费" + std::to_string(plays) + "次"
                                                                    : levelCostText());
    }

    void started(int64_t error) {
        if (startRefused(error)) return;
        PGameData->gameFail = false;
        gui17_Init(activity.level);
    }

    const Activity& activity;
    Ladder ladder;
};

}  // namespace

void openActivity(int64_t level) {
    if (const Activity* activity = activityOf(level)) openView<ActivityLevelView>(*activity);
}

bool activityTierReached(const Activity& activity, Ladder ladder) {
    const RewardTable* tiers = activity.tiers[ladder];
    const int64_t next = flagOfEvent(activity.weekEvent, claimedFlag(ladder)) + 1;
    return tiers && next <= tiers->size() &&
           flagOfEvent(activity.weekEvent, totalFlag(ladder)) >= (*tiers)[next].needs();
}

void introduceActivities() {
    for (const Activity& activity : ACTIVITIES) {
        const char* shown = activity.level == ENERGY_LEVEL ? "hasShowSWTip" : "hasShowWAOTip";
        if (GetMaxMap() != activity.opensAbove + 1 || !LuaUserDefault.isFirstTime(shown)) continue;
        showNotice({nameOfLevel(activity.level) + "开启", "ringed-planet", ruleOf(activity), {}, "去看看"}, {},
                   [level = activity.level] { openActivity(level); });
    }
}

}  // namespace puzzle
