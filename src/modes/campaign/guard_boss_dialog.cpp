#include "modes/campaign/guard_boss_dialog.h"

#include "dialogs/drop_cells.h"
#include "dialogs/purchases.h"
#include "dialogs/reward.h"
#include "dialogs/rules.h"
#include "dialogs/tooltip.h"
#include "engine/figure.h"
#include "heroes/hero_looks.h"
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/conquest_map.h"
#include "modes/campaign/conquest_rules.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_steps.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/text.h"
#include "ui/display.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

constexpr int CONQUEST_RULES = 5;

std::string stageTitle(int64_t boss) { return "第" + std::to_string(guardBoss(boss)->Mission) + "关"; }
int64_t runsStage() { return GetBasicInfo().unit.MaxMap - STAGE_KEY; }
bool isBeaten(int64_t boss) { return boss < GetBasicInfo().unit.MaxMap2 - BOSS_KEY; }
const CooldownRecord* runningSweep() { return GetCooldownMgr().GetCoolDownInfoByID(COOL_DEKARON_CLEAN); }

std::string killTime(const Value& kill) { return dateText(integer(field(kill, "time")), "(%Y-%-m-%-d  %H:%M:%S)"); }

class KillRankingView : public View {
public:
    explicit KillRankingView(Value kills) : View("SMGui30.10", "SMGui30.10"), kills(std::move(kills)) {}

    void refresh() override {
        child("none")->visible = kills.empty();
        showRows("kills", kills.size(), [this](Node& row, int place) {
            const Value& kill = at(kills, place);
            row.child<Label>("place")->set(showMedal(row, place) ? "" : std::to_string(place));
            row.child<Label>("name")->set(text(field(kill, "playerName")));
            const Value& strength = field(kill, "fight");
            row.child<Label>("strength")
                ->set("战力 " + (strength.is_null() ? "???" : getCommaNumberString(integer(strength))));
            row.child<Label>("time")->set(killTime(kill));
        });
        fitWindowToRows(*child("body"), *child<TableView>("kills"));
    }

private:
    const Value kills;
};

class SweepStartView : public View {
public:
    SweepStartView() : View("SMGui30.09", "SMGui30.09") {
        on("SMGui3009_01", [this] { choose(std::max<int64_t>(chosen - 1, 0)); });
        on("SMGui3009_02", [this] { choose(chosen + (chosen < most)); });
        on("SMGui3009_03", [this] { choose(most); });
        on("SMGui3009_04", &SweepStartView::start);
        watch(GetBasicInfo());
    }

    void refresh() override {
        const BasicRecord& player = GetBasicInfo().unit;
        const int64_t passed = guardsToSweep(player);
        most = std::min(passed, player.Money / SWEEP_MONEY);
        chosen = std::min(chosen, passed);  // the army may have fallen back behind a boss
        child<Label>("most")->set("最多可扫荡" + std::to_string(most) + "位守将");
        child<Label>("count")->set(chosen);
        child<Label>("price")->set("[pic:SMCommon03_03.png] " + std::to_string(SWEEP_MONEY * chosen));
        child<Label>("time")->set("用时 " + getTimeFromSeconed(SWEEP_SECONDS * chosen).clock);
    }

private:
    void choose(int64_t count) {
        chosen = count;
        refresh();
    }
    void start() {
        if (chosen <= 0) return showTip("扫荡关卡数必须大于0");
        if (GetBasicInfo().unit.Money < SWEEP_MONEY * chosen) return showTip("金币不足");
        GetCityMapMgr().DekaronClean(SWEEP_START, chosen);
    }

    int64_t chosen = 1, most = 0;
};

class GuardBossView : public View {
public:
    GuardBossView(int64_t boss, Value kills) : View("SMGui30.05", "SMGui30.05"), boss(boss), kills(std::move(kills)) {
        onRow("SMGui3008_01", &GuardBossView::select);
        on("SMGui3005_01", &GuardBossView::attack);
        on("SMGui3005_02", [] { openView<SweepStartView>(); });
        on("SMGui3005_03", &GuardBossView::finishSweep);
        on("SMGui3005_06", [] { ShowRuleTip(CONQUEST_RULES); });
        on("SMGui3005_09", &GuardBossView::showDekaronRecord);
        fill(HandleDekaronCleanCallback, &GuardBossView::swept);
        fill(cityMapReadyGoCallback, &GuardBossView::ready);
        watch(GetBasicInfo(), &GuardBossView::showProgress);
        repeatEvery(0, &GuardBossView::countDown);
    }

    void refresh() override {
        auto row = guardBoss(boss);
        const int64_t card = row->MonsterID[0];
        child<Label>("boss")->set(Repository.Card[card]->Name);
        child("figure")->removeChildren();
        if (auto figure = GetCardSprite(card, .9)) child("figure")->add(figure)->play("Standby", true);
        for (int n = 1; int skill : row->SkillID) {
            auto cell = child<Button>("skill" + std::to_string(n++));
            cell->visible = skill > 0;
            if (!cell->visible) continue;
            cell->child<Plate>("plate")->show(Repository.Skill[skill]->Icon);
            checkMenuItemSelectedTableAddMenuItem(cell, {"Skill", skill});
        }
        showDropCells(*this, "drop", row->DisplayID);
        child<Label>("killer")->set(kills.empty() ? "暂无首杀玩家，主公加油" : text(field(at(kills, 1), "playerName")));
        child<Label>("killed")->set(kills.empty() ? "" : killTime(at(kills, 1)));
        showProgress();
    }

    void scrollToBoss() { child<TableView>("bosses")->scrollToRow(int(std::max<int64_t>(boss - 1, 1))); }

private:
    void closed() override {
        closeView<SweepStartView>();
        closeView<KillRankingView>();
    }

    // Updates the player's stage, which changes while the dialog is open.
    void showProgress() {
        const BasicRecord& player = GetBasicInfo().unit;
        child<Label>("current")->set(stageTitle(GetCurrDekaronID(player)));
        child<Label>("best")->set(stageTitle(GetMaxDeKaronID(player)));
        child("sweeping")->visible = runningSweep();
        child("beaten")->visible = !runningSweep() && isBeaten(boss);
        child("actions")->visible = !runningSweep() && !isBeaten(boss);
        child<Button>("attack")->enabled = runsStage() >= guardBoss(boss)->Mission;
        const int64_t next = GetCurrDekaronID(player);  // guard bosses can only be beaten in their order
        child<Label>("tooEarly")
            ->set(!child<Button>("attack")->enabled ? notYetText()
                  : boss > next                     ? "先击败或扫荡" + stageTitle(next) + "守将"
                  : isNewButPassed(player)          ? "行军已越过他，不必取胜，扫荡即可"
                                                    : "");
        if (std::tuple now{runsStage(), player.MaxMap2, boss}; std::exchange(listed, now) != now)
            showRows("bosses", size_t(GetAllDekaronNum()), &GuardBossView::fillCell);
    }

    // True if the army has passed a boss whom the player has never beaten. Players don't expect that a sweep beats such
    // a boss, too. The guide leads to a fight against the first one.
    bool isNewButPassed(const BasicRecord& player) const {
        return boss > 1 && player.MaxMarch <= BOSS_KEY + boss && runsStage() > guardBoss(boss)->Mission;
    }

    void fillCell(Node& cell, int number) {
        auto row = guardBoss(number);
        cell.child<Button>("choose")->selected = number == boss;
        constexpr int EACH_FRAME = 6;  // every six bosses, the frame of the bosses' cards becomes more valuable
        showHeroCard(*cell.child("card"), row->MonsterID[0], 1 + (number - 1) / EACH_FRAME,
                     runsStage() >= row->Mission);
        cell.child("card")->child<Label>("name")->set(row->Name);
        cell.child<Label>("stage")->set(stageTitle(number));
        cell.child("done")->visible = isBeaten(number);
        cell.child("lock")->visible = runsStage() < row->Mission;
    }

    void select(int64_t number) {
        fill(HandleGetRecordCallback, [this, number](const Value& answer) {
            boss = number;
            kills = field(answer, "result");
            refresh();
        });
        GetCityMapMgr().GetRecord(number);
    }

    void showDekaronRecord() {
        fill(HandleGetRecordCallback, [](const Value& answer) { openView<KillRankingView>(field(answer, "result")); });
        GetCityMapMgr().GetRecord(boss);
    }

    // ---- The attack

    std::string notYetText() const { return "征战达到" + std::to_string(guardBoss(boss)->Mission) + "关后才能开启"; }

    void attack() {
        if (runsStage() < guardBoss(boss)->Mission) return showTip(notYetText());
        GetCityMapMgr().PVEReadyGo(BOSS_KEY + boss);
    }

    void ready(const Value& answer) {
        close();
        showBossComingAnima(integer(field(answer, "mapId")));
    }

    // ---- The sweep

    void countDown() {
        const CooldownRecord* sweep = runningSweep();
        if (!sweep) return;
        const int64_t end = sweep->Flag[SWEEP_END], now = std::min(gameTime(), end), length = end - sweep->OccurTime;
        child<Progress>("sweepBar")->part = double(now - sweep->OccurTime) / double(std::max<int64_t>(length, 1));
        child<Label>("sweepState")
            ->set("[" + std::to_string((now - sweep->OccurTime) / SWEEP_SECONDS) + "/" +
                  std::to_string((length + SWEEP_SECONDS - 1) / SWEEP_SECONDS) + "][" +
                  getTimeFromSeconed(end - now).clock + "]");
        child<Label>("price")->set(now < end ? "[pic:SMCommon03_01.png]" + std::to_string(atOncePrice()) : "免费");
        if (now == end && !std::exchange(askedForRewards, true)) GetCityMapMgr().DekaronClean(SWEEP_COLLECT);
    }

    int64_t atOncePrice() const { return sweepAtOncePrice(*runningSweep(), GetBasicInfo().unit); }

    // Ends the sweep for diamonds. If it is already over, because its request was lost or refused, collects its
    // rewards.
    void finishSweep() {
        if (!runningSweep()) return refresh();
        if (gameTime() >= runningSweep()->Flag[SWEEP_END]) return GetCityMapMgr().DekaronClean(SWEEP_COLLECT);
        if (GetBasicInfo().unit.Gold < atOncePrice()) return showTip("钻石不足");
        payToEndSweep(atOncePrice(), runningSweep()->Flag[SWEEP_END], whileOpen([this] {
                          if (!runningSweep()) return;  // the rewards were collected while the question was open
                          askedForRewards = true;
                          GetCityMapMgr().DekaronClean(SWEEP_AT_ONCE);
                      }));
    }

    void swept(const Value& answer) {
        askedForRewards = false;
        closeView<SweepStartView>();
        if (integer(field(answer, "Flag")) == SWEEP_START) return showProgress();
        ShowRewardTip(field(answer, "rewardTab"), {}, [] {
            if (GetBasicInfo().unit.RookieStep == STEP_CLAIM_GUARD_BOSS) startRookieStep(STEP_CLAIM_GUARD_BOSS);
        });
        freshMarchLayerNode();
        boss = GetCurrDekaronID(GetBasicInfo().unit);
        kills = {};
        refresh();
        scrollToBoss();
        select(boss);
    }

    int64_t boss;
    Value kills;                                   // players who have beaten the boss, the first one first
    std::tuple<int64_t, int64_t, int64_t> listed;  // the values for which the list of bosses was last drawn
    bool askedForRewards = false;
};

}  // namespace

void openGuardBoss(int64_t boss) {
    if (isFightingBoss()) return;
    HandleGetRecordCallback.fillOnce(
        [boss](const Value& answer) { openView<GuardBossView>(boss, field(answer, "result"))->scrollToBoss(); });
    GetCityMapMgr().GetRecord(boss);
}

void closeGuardBoss() { closeView<GuardBossView>(); }

void showGoFightLayer() { openGuardBoss(GetCurrDekaronID(GetBasicInfo().unit)); }

std::shared_ptr<Button> getAttackConfirmMenuPoint() {
    auto dialog = findView<GuardBossView>();
    return dialog ? dialog->child<Button>("attack") : nullptr;
}

void loadGuardBossDialog() {
    bindOpener("showGoFightLayer", [](const Words&) { showGoFightLayer(); });
}
