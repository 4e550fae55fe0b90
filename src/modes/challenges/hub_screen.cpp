#include "modes/challenges/hub_screen.h"

#include "dialogs/reward.h"
#include "dialogs/rules.h"
#include "dialogs/tooltip.h"
#include "modes/arena/arena_lists.h"
#include "modes/arena/arena_requests.h"
#include "modes/arena/arena_screen.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/instance_mgr.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/tower_requests.h"
#include "modes/challenges/tower_screen.h"
#include "modes/challenges/trial_rules.h"
#include "modes/challenges/trial_screen.h"
#include "modes/challenges/world_boss_screen.h"
#include "modes/challenges/world_boss_standing.h"
#include "modes/mode_rewards.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/feature_gates.h"
#include "quests/guide/gates.h"
#include "runtime/game_clock.h"
#include "shop/currency_shops.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace {

// ---- Texts in the rows of the hub's tabs

int floorsCleared() { return int(flagOfEvent(COOL_ENDLESSTOWER_FLOOR, TOWER_CLEARED)); }
int floorsClaimed() { return int(flagOfEvent(COOL_ENDLESSTOWER_FLOOR, TOWER_CLAIMED)); }
int topListedFloor() { return std::min(floorsCleared() + 1, TOWER_TOP_FLOOR); }

// The number of floors in the tower's list. Rewards must be claimed from the lowest floor up, so the list always
// includes the first unclaimed one.
int listedFloors() {
    constexpr int USUALLY = 30;
    return std::max(std::min(topListedFloor(), USUALLY), topListedFloor() - floorsClaimed());
}

bool hasJoinedDailyRanking() { return GetCooldownMgr().GetCoolDownInfoByID(COOL_DAILY_MAP_RANK); }

std::string dailyRankingStatus() {
    const int64_t minutes = (GetTimeToFive() + 59) / 60;
    return (hasJoinedDailyRanking() ? "已参加" : "未参加") + ("(剩余时间:" + std::to_string(minutes / 60)) + "小时" +
           std::to_string(minutes % 60) + "分钟)";
}

std::string arenaCoinsText(int64_t coins) { return currencyText(coins, 100000); }

class InstanceLayer : public View {
public:
    explicit InstanceLayer(HubTab first) : View("SMGui05"), first(first) {
        constexpr int HONOUR_SHOP = 3, TOWER_RULES = 3;
        stackAs("InstanceLayer", false);
        addTip(child<Button>("coins"), PVP_COIN);
        on("SMGui05_01", &InstanceLayer::showArena);
        on("SMGui05_02", &InstanceLayer::showTrials);
        on("SMGui05_03", &InstanceLayer::showTower);
        on("SMGui05_06", [] { OtherShopLayer_init(HONOUR_SHOP); });
        on("SMGui0501_01", &InstanceLayer::enterArena);
        on("SMGui0501_03", &InstanceLayer::enterDailyRanking);
        on("SMGui0502_07", SMGui0502_07);
        on("SMGui0504_01", &InstanceLayer::enterTrial);
        on("SMGui0523_01", &InstanceLayer::enterWorldBoss);
        on("SMGui0512_01", &InstanceLayer::chooseFloor);
        on("dailyRules", [] { showJJCRuleLayer(ARENA_DAILY_RULES); });
        on("towerRules", [] { ShowRuleTip(TOWER_RULES); });
        fill(GetSelfArenaRankCallback, &InstanceLayer::rankCame);
        fill(GetOpponentCallback, showJJCView);
        fill(getDailyMapRankCallback, [](const Value& rows) { showRewardLayer(ARENA_DAILY_RANKING, rows); });
        fill(TowerRewardCallBack, &InstanceLayer::floorClaimed);
        watch(GetCooldownMgr(), &InstanceLayer::listFloors);
        repeatEvery(1, &InstanceLayer::showStates);
    }

    void refresh() override {
        selectTab("tab", tab);
        for (HubTab one : {HUB_ARENA, HUB_TRIALS, HUB_TOWER}) page(one)->visible = one == tab;
        showStates();
        listFloors();
    }

    // ---- Tabs

    void showArena() {
        visit(HUB_ARENA);
        getSelfArenaRank();
    }

    void showTrials() {
        if (tab == HUB_TRIALS) return;
        visit(HUB_TRIALS);
        askForWorldBoss();
    }

    void showTower() {
        if (refused(whyTowerIsShut())) return;
        visit(HUB_TOWER);
    }

    // ---- Opening the arena, trials and other challenges

    void enterArena() {
        if (refused(whyArenaIsShut())) return;
        getOpponent(false);
    }

    void enterDailyRanking() {
        if (!refused(whyDailyRankingIsShut())) getDailyMapRank();
    }

    void enterTrial(int family) {
        if (refused(whyTrialsAreShut(family))) return;
        showSLView(family);
    }

    // The boss's data is requested again, because other players fight while the tab is open.
    void enterWorldBoss() { askForWorldBoss(true); }

    void chooseFloor(int floor) {
        if (floor == floorsClaimed() + 1 && floor <= floorsCleared()) return TowerReward(floor);
        if (floor <= floorsCleared()) {
            // The list has up to 99 floors, so it moves to the one whose turn it is, below the two that follow.
            floors->scrollToRow(std::max(topListedFloor() - floorsClaimed() - 2, 1), true);
            return showTip("请按顺序领取奖励");
        }
        fill(GetTowerDataCallBack, [floor](const Value& answer) {
            showTowerView(floor, field(answer, "data"));
            showTowerViewCallback();
        });
        GetTowerData(floor);
    }

    std::shared_ptr<Button> firstEntry() const {
        return findButton(tab == HUB_TOWER ? floors->shown(1) : page(tab), "enter");
    }

private:
    void opened() override {
        *ownArenaRank = {};
        if (first == HUB_TOWER && whyTowerIsShut().empty()) return visit(HUB_TOWER);
        if (first != HUB_TRIALS) return showArena();
        if (!std::exchange(SMGui15Table->CallBack, false)) return showTrials();
        // The player comes back from a fight against the world boss. The result contained the boss's latest data.
        visit(HUB_TRIALS);
        after(0, [this] { showWorldBoss(); });
    }

    NodePtr page(HubTab of) const { return child("page" + std::to_string(of)); }

    void visit(HubTab chosen) {
        tab = chosen;
        markHubTabVisited(tab);
        refresh();
    }

    // ---- The server's responses

    void rankCame(const Value& answer) {
        *ownArenaRank = {integer(field(answer, "rank")), integer(field(answer, "count"))};
        showStates();
    }

    void askForWorldBoss(bool toEnter = false) {
        fill(GetWorldBossInfoCallback, [this, toEnter](const Value& news) {
            keepWorldBoss(news);
            showStates();
            if (toEnter) showWorldBoss();
        });
        GetInstanceMgr().GetWorldBossInfo();
    }

    void showWorldBoss() {
        if (refused(whyWorldBossIsShut())) return;
        SMGui0515Init(SMGui05Data->extData);
    }

    void floorClaimed(const Value& answer) {
        refresh();
        ShowRewardTip(field(answer, "rewardTab"));
    }

    // ---- Remaining times, attempts and other values that change while a tab is open

    void showStates() {
        child<Button>("coins")->setText(arenaCoinsText(GetBasicInfo().unit.PVPCoin));
        for (HubTab one : {HUB_ARENA, HUB_TRIALS, HUB_TOWER})
            child("point" + std::to_string(one))->visible = hubTabHasPoint(one);
        if (tab == HUB_ARENA) showArenaRows();
        if (tab == HUB_TRIALS) showTrialRows();
        if (tab == HUB_TOWER) {
            child<Label>("towerTries")->set(floorsCleared() < TOWER_TOP_FLOOR ? towerAttemptsText() : "已登顶");
            child<Label>("towerSeason")->set(seasonLeftText(COOL_ENDLESSTOWER_FLOOR));
        }
    }

    void showArenaRows() {
        const int64_t grade = GetBasicInfo().unit.ArenaStage, rank = ownArenaRank->rank;
        child<Sprite>("grade")->show(arenaGradeSeal(grade));
        child<Label>("rank")->set("排名:" + arenaGradeName(grade) + (rank ? std::to_string(rank) + "名" : " 未上榜"));
        refreshArenaEnterCount(*child<Label>("arenaTries"), *child<Label>("arenaClock"));
        child<Label>("arenaSeason")->set(seasonLeftText(COOL_ARENA_COUNT));
        child<Label>("dailyStatus")->set(dailyRankingStatus());
        child<Button>("daily")->setText(hasJoinedDailyRanking() ? "查   看" : "参   加");
    }

    void showTrialRows() {
        for (int family = 1; family <= TRIAL_FAMILIES; ++family) {
            auto row = child("trial" + std::to_string(family));
            row->child<Label>("name")->set(trialFamilyName(family));
            row->child<Label>("tries")->set("试炼次数:" + trialTriesText(family));
            row->child("enter")->tag = family;
            row->child("lock")->visible = !whyTrialsAreShut(family).empty();
        }
        auto boss = child("boss");
        boss->child("lock")->visible = !CheckOpenWorldBoss(GetBasicInfo().unit);
        boss->child("bossPoint")->visible = bossRewardWaits();
        const Value& hp = field(SMGui05Data->worldBossEnemyData, "WorldBossHP");
        boss->child("hp")->visible = hp.is_number();
        showWorldBossHp(*boss->child<Progress>("hp"), integer(hp));
    }

    void listFloors() {
        if (tab == HUB_TOWER) showRows("floors", size_t(listedFloors()), &InstanceLayer::fillFloor);
    }

    void fillFloor(Node& row, int place) {
        const int floor = topListedFloor() - (place - 1);
        const bool cleared = floor <= floorsCleared(), claimed = floor <= floorsClaimed();
        row.child<Label>("floor")->set("第" + std::to_string(floor) + "层");
        fillPrizes(row, prizesOfDrops({towerFloorRow(floor)->Display}));
        auto button = row.child<Button>("enter");
        button->tag = floor;
        button->enabled = !claimed;
        button->style = cleared ? "button.jade" : "button.red";
        button->setText(claimed ? "已领取" : cleared ? "可领取" : "挑   战");
    }

    const std::shared_ptr<TableView> floors = child<TableView>("floors");
    const HubTab first;
    HubTab tab = HUB_ANY;
};

// Calls a function of the hub. After a fight the hub may still be hidden by the loading screen, where it couldn't
// receive answers, so the call then waits.
template <class... Values>
void tapInHub(void (InstanceLayer::*handler)(Values...), Values... values) {
    auto hub = findView<InstanceLayer>();
    if (!hub) return;
    auto tap = [=, self = hub.get()] { (self->*handler)(values...); };
    if (hub->onScreen()) tap();
    else hub->after(0, tap);
}

}  // namespace

NodePtr InstanceLayer_init(const NodePtr& parent, HubTab first) { return parent->add(make<InstanceLayer>(first)); }

void SMGui05_01() { tapInHub(&InstanceLayer::showArena); }
void SMGui05_02() { tapInHub(&InstanceLayer::showTrials); }
void SMGui05_03() { tapInHub(&InstanceLayer::showTower); }
void SMGui0501_01() { tapInHub(&InstanceLayer::enterArena); }
void SMGui0501_03() { tapInHub(&InstanceLayer::enterDailyRanking); }
void SMGui0504_01(int family) { tapInHub(&InstanceLayer::enterTrial, family); }
void SMGui0523_01() { tapInHub(&InstanceLayer::enterWorldBoss); }
void SMGui0512_01(int floor) { tapInHub(&InstanceLayer::chooseFloor, floor); }

std::shared_ptr<Button> getJJCEnterMenuPoint() {
    auto hub = findView<InstanceLayer>();
    return hub && hub->onScreen() ? hub->firstEntry() : nullptr;
}

std::shared_ptr<Button> getInstanceTopMenuPoint(HubTab tab) {
    return findButton(findView<InstanceLayer>(), "tab" + std::to_string(tab));
}
