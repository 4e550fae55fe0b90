#include "modes/challenges/older/endless_tower.h"

#include "battle/fight_setups.h"
#include "battle/rules/world.h"
#include "battle/view/older_host.h"
#include "dialogs/drop_cells.h"
#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/rules.h"
#include "engine/action.h"
#include "heroes/hero_looks.h"
#include "heroes/older/formation_screen.h"
#include "modes/arena/older/arena_panels.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/older/climb_rules.h"
#include "modes/challenges/tower_requests.h"
#include "modes/older/mode_screen.h"
#include "profile/cooldown.h"
#include "profile/event_flags.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "ui/confirm.h"
#include "ui/toast.h"

namespace {

int64_t climbFlag(size_t flag) { return flagOfEvent(COOL_ENDLESSTOWER_CLIMB, flag); }
int64_t currFloor() { return std::max<int64_t>(climbFlag(CLIMB_FLOOR), 1); }

std::string inspiredText(int64_t inspirations) {
    const auto [health, attack] = inspiredStats(currFloor(), inspirations);
    return "攻击+" + std::to_string(int(Repository.Stats[attack]->AttackPct / 100)) + "%  生命+" +
           std::to_string(int(Repository.Stats[health]->MaxHPPct / 100)) + "%";
}

class InspireView : public View {
public:
    InspireView() : View("QVGui46.02", "gui46Table.InspireTip") {
        on("QVMenu4602_02", [] {
            if (checkMoney(climbFloor(currFloor()).GoldConsume)) TowerInspire(INSPIRE_WITH_MONEY);
        });
        on("QVMenu4602_03", [] {
            if (checkGold(climbFloor(currFloor()).DiamondConsume)) TowerInspire(INSPIRE_WITH_GOLD);
        });
        watch(GetCooldownMgr());
    }

    void refresh() override {
        const TowerRow& floor = climbFloor(currFloor());
        const int64_t count = climbFlag(CLIMB_INSPIRATIONS);
        const bool more = count < floor.Inspire;
        child<Label>("count")->set("剩余次数 " + std::to_string(floor.Inspire - count) + "/" +
                                   std::to_string(floor.Inspire));
        child<Label>("now")->set(count > 0 ? "当前：" + inspiredText(count) : "擂鼓助威，本层全军更强");
        child<Label>("next")->set(more ? "下次：" + inspiredText(count + 1) : "士气已达到最高");
        child("money")->child<Label>("price")->set("[pic:SMCommon03_03.png]" + std::to_string(floor.GoldConsume));
        child("diamonds")->child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(floor.DiamondConsume));
        child<Button>("money")->enabled = child<Button>("diamonds")->enabled = more;
    }
};

class EndlessTowerView : public ModeScreen {
public:
    EndlessTowerView() : ModeScreen("QVGui46", "gui46Table.gamelayer") {
        on("QVMenu46_01", [] { gui44Init(PANEL_TOWER_REWARDS); });
        on("QVMenu46_02", [] { gui44Init(PANEL_RANKING, rankType_tower); });
        on("QVMenu46_03", &EndlessTowerView::challengeOrClaim);
        on("QVMenu46_04", [] { openView<InspireView>(); });
        on("QVMenu46_05", &EndlessTowerView::offerSweep);
        on("QVMenu46_06", [] {
            const int64_t price = finishPrice();
            if (sweeping()) payToEndSweep(price, player().TowerCleanTime, [price] { TowerClean(0, price); });
        });
        on("QVMenu46_07", &EndlessTowerView::offerReset);
        on("QVMenu46_08", [] { ShowRuleTip(RULES); });
        fill(TowerReadyGoCallBack, &EndlessTowerView::fight);
        fill(ResetTowerCallBack, &EndlessTowerView::climb);
        fill(TowerCleanCallBack, &EndlessTowerView::rewarded);
        fill(TowerRewardCallBack, &EndlessTowerView::rewarded);
        fill(TowerInspireCallBack, &EndlessTowerView::inspired);
        watch(GetCooldownMgr());
        repeatEvery(1, &EndlessTowerView::followSweep);
    }

    void refresh() override {
        const TowerRow& floor = climbFloor(currFloor());
        const int64_t inspirations = climbFlag(CLIMB_INSPIRATIONS);
        const bool waits = rewardWaits(), onTop = currFloor() > TOWER_TOP_FLOOR;
        child<Label>("best")->set("最高 " + std::to_string(bestFloor()) + "层");
        child<Label>("task")->set(waits ? "领奖" : onTop ? "已登顶" : taskOf(floor));
        standEnemy(*child("enemy"), waits || onTop ? 0 : floor.CardID[0], 1.1);
        child("chest")->visible = waits;
        child("double")->visible = GetTowerOpenDouble(player());
        showDropCells(*this, "first", floor.FirstDrop);
        child("firstTaken")->visible = onTop || currFloor() <= player().TowerHistory;
        child<Label>("inspiration")->set(inspirations > 0 ? inspiredText(inspirations) : "未鼓舞");
        child<Label>("cost")->set(onTop ? "" : "每次消耗 [pic:SMCommon03_03.png]" + std::to_string(floor.Consume));
        child<Label>("plays")->set(onTop ? "已达到最上层" : "本层剩余次数 " + std::to_string(playsLeft()));
        child<Button>("challenge")->setText(waits ? "领取奖励" : "挑战");
        child<Button>("challenge")->enabled = !onTop;
        child<Button>("inspire")->enabled = inspirations < floor.Inspire && !waits && !sweeping() && !onTop;
        child<Button>("sweep")->enabled = currFloor() <= player().TowerHistory && !sweeping();
        child<Button>("reset")->setText("重置 " + std::to_string(resetsLeft()));
        child<Button>("reset")->enabled = resetsLeft() > 0 && !sweeping();
        showRows("storeys", STOREYS, &EndlessTowerView::fillStorey);
        followSweep();
    }

private:
    static constexpr int RULES = 6, STOREYS = TOWER_TOP_FLOOR + 2;  // `STOREYS` includes the tower's roof and gate
    static const BasicRecord& player() { return GetBasicInfo().unit; }
    static bool rewardWaits() { return climbFlag(CLIMB_REWARD_WAITS) == 1; }
    static bool sweeping() { return player().TowerCleanTime != 0; }
    static int64_t bestFloor() { return std::min<int64_t>(player().TowerHistory + 1, TOWER_TOP_FLOOR); }
    static int64_t playsLeft() { return CLIMB_FIGHTS_A_DAY - valueOfEvent(COOL_ENDLESSTOWER_COUNT); }
    static int64_t resetsLeft() { return resetsLeftToday(COOL_ENDLESSTOWER_RESET); }
    static int64_t finishPrice() { return sweepFinishPrice(currFloor(), climbFlag(CLIMB_SWEEP_TARGET)); }

    static std::string taskOf(const TowerRow& floor) {
        constexpr std::array CONDITIONS{"消灭所有敌人", "敌方单个武将释放技能不超过3次", "我方武将血量不能低于30%",
                                        "我方武将不能阵亡", "150秒内结束战斗"};
        constexpr std::array CAMPS{"楚汉", "三国", "隋唐", "群雄"};
        if (floor.Country) return std::string("只能上阵") + CAMPS.at(size_t(floor.Country - 1)) + "阵营的武将";
        return CONDITIONS.at(size_t(floor.Condition));
    }

    void opened() override {
        after(0, [this] {
            scrollToFloor(false);
            if (!sweeping() &&
                flagOfEvent(COOL_ENDLESSTOWER_FOR_ROOKIE, rewardWaits() ? MODE_REWARDED : MODE_FOUGHT) == 0)
                pointAt("challenge");
        });
    }

    // ---- The pagoda

    static void fillStorey(Node& storey, int row) {
        const int64_t floor = STOREYS - row;
        storey.child<Sprite>("look")->show(floor == 0             ? "pagoda.gate"
                                           : floor == currFloor() ? "pagoda.lit"
                                                                  : "pagoda.storey");
        storey.child<Label>("floor")->set(floor == 0 ? "" : "第" + std::to_string(floor) + "层");
        storey.child("marker")->visible = floor == currFloor();
    }

    // Scrolls to the current floor, which becomes the third from below if possible.
    void scrollToFloor(bool animated) {
        constexpr double STOREY = 45;
        auto tower = child<TableView>("storeys");
        const double below = STOREY * double(std::max<int64_t>(currFloor() - 2, 0));
        tower->scrollTo({0, std::max(STOREY * STOREYS - below - tower->size.h, 0.)}, animated);
    }

    void climb() {
        refresh();
        scrollToFloor(true);
        if (auto storey = child<TableView>("storeys")->shown(STOREYS - int(currFloor()))) {
            auto marker = storey->child("marker");
            marker->scale = {2, 2};
            marker->run(ease(Ease::Out, scaleTo(0.5, 1)));
        }
    }

    // ---- Fighting

    static void challengeOrClaim() {
        const int floor = int(currFloor());
        if (rewardWaits()) return TowerReward();
        if (playsLeft() <= 0) return showTip("每日每层只能挑战2次！");
        if (!checkMoney(climbFloor(floor).Consume)) return;
        const auto stats = inspiredStats(floor, climbFlag(CLIMB_INSPIRATIONS));
        gui23Init({.mode = MissionType_Tower, .country = climbFloor(floor).Country, .start = [=] {
                       TowerReadyGo(floor, stats[0], stats[1]);
                   }});
    }

    static void fight(const Value& answer) {
        CombatData data = towerCombatData(int(integer(field(answer, "floor"))));
        data.extStatsID1 = int(integer(field(answer, "extStatsID1"), InvalidStatsID));
        data.extStatsID2 = int(integer(field(answer, "extStatsID2"), InvalidStatsID));
        data.isInCombatBuff = flag(field(answer, "isInCombatBuff"));
        gui03_init(0, MissionType_Tower, std::move(data), CombatTypeTower);
    }

    void rewarded(const Value& answer) {
        if (!answer.contains("rewardTab")) return refresh();
        ShowRewardTip(field(answer, "rewardTab"), {}, whileOpen(&EndlessTowerView::climb));
    }

    void inspired(const Value& answer) {
        refresh();
        showTip(flag(field(answer, "success"))
                    ? "鼓舞成功，属性加成" + std::to_string(climbFlag(CLIMB_INSPIRATIONS) * 10) + "%"
                    : "鼓舞未成功，请继续努力！");
    }

    // ---- Sweep and reset

    static void offerSweep() {
        const int64_t floor = currFloor(), best = player().TowerHistory;
        if (floor > best) return showTip("该层的扫荡还未解锁！");
        if (rewardWaits()) return showTip("请先领取本层奖励");
        if (!checkMoney(climbFloor(floor).Consume)) return;
        const SweepReach reach = sweepReach(floor, best, player().Money);
        const std::string question =
            reach.lastFloor < best
                ? "由于金币不足，当前只能扫荡至" + std::to_string(reach.lastFloor + 1) + "层"
                : "当前已在" + std::to_string(floor) + "层，是否扫荡到最高纪录" + std::to_string(bestFloor()) + "层？";
        showEnterTip(question + "\n需消耗" + std::to_string(reach.price) + "金币", {}, [] { TowerClean(1); });
    }

    // Updates a running sweep. When its time is over, its rewards are collected; after a refusal this is tried again
    // later.
    void followSweep() {
        constexpr int64_t RETRY = 10;
        const int64_t now = gameTime(), left = player().TowerCleanTime - now;
        child("sweepRuns")->visible = sweeping();
        child("fighting")->visible = !sweeping();
        if (!sweeping()) return;
        child<Label>("countdown")->set("扫荡中 " + getTimeFromSeconed(std::max<int64_t>(left, 0)).clock);
        child("finish")->child<Label>("price")->set("[pic:SMCommon03_01.png]" + std::to_string(finishPrice()));
        if (left > 0 || now < collectAt) return;
        collectAt = now + RETRY;
        TowerClean(0);
    }

    static void offerReset() {
        if (resetsLeft() <= 0) return showTip("今日重置次数已用完");
        if (rewardWaits()) return showTip("请先领取本层奖励");
        if (currFloor() == 1 && playsLeft() == CLIMB_FIGHTS_A_DAY) return showTip("已在第1层，无需重置");
        showEnterTip("您确定要重置吗？", {}, ResetTower);
    }

    int64_t collectAt = 0;
};

}  // namespace

void gui46Init() { openView<EndlessTowerView>(); }
