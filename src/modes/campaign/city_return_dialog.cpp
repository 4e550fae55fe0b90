#include "modes/campaign/city_return_dialog.h"

#include "battle/rules/world.h"
#include "battle/view/battle_loading.h"
#include "dialogs/level_up.h"
#include "dialogs/reward.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "heroes/hero_layer.h"
#include "home/main_scene.h"
#include "home/mine/mine_requests.h"
#include "home/player_info.h"
#include "host/analytics.h"
#include "modes/campaign/conquest_map.h"
#include "modes/campaign/conquest_rules.h"
#include "profile/cooldown.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_scripts.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_tasks.h"
#include "runtime/game_clock.h"
#include "runtime/openers.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_stack.h"

namespace {

void countReturn() {
    const std::string today = dateText(gameTime(), "%Y_%m_%d");
    const bool sameDay = LuaUserDefault.getStringForKey("Backdate") == today;
    const int64_t count = sameDay ? LuaUserDefault.getIntegerForKey("Backnum") + 1 : 1;
    analyticsEvent("回城", {{"回城次数", "第" + std::to_string(count) + "次回城"}});
    LuaUserDefault.setStringForKey("Backdate", today);
    LuaUserDefault.setIntegerForKey("Backnum", count);
    LuaUserDefault.flush();
}

class CityReturnView : public View {
public:
    CityReturnView() : View("SMGui01.09") {
        on("SMGui0109_01", &CityReturnView::decline);
        on("returnForDiamonds", &CityReturnView::returnForDiamonds);
        on("SMGui0109_02", &CityReturnView::returnPlainly);
        on("SMGui0109_03", &CityReturnView::close);
        fill(ReviveCallback, &CityReturnView::returned);
        watch(GetBasicInfo());
        repeatEvery(1, &CityReturnView::warnOfMissedGuards);
    }

    void refresh() override {
        if (onTheWay) return;
        const BasicRecord& player = GetBasicInfo().unit;
        const auto [ofStage, bonus] = returnMedals(player.MaxMap, player.RoleLV);
        child<Label>("stage")->set("已征战至第" + std::to_string(player.MaxMap - STAGE_KEY) + "关，回城可得勋章");
        child<Label>("medals")->set(ofStage == 0 ? "0"
                                                 : std::to_string(ofStage) + "＋" + std::to_string(bonus) + "(加成" +
                                                       std::to_string(medalBonusPct(player.RoleLV)) + "%)");
        showOffer(canDouble());
    }

    void close() override {
        remove();
        stopGuide();
        if (cityReturnIsDue() || runHasFallenBack()) startRookieStep(GetBasicInfo().unit.RookieStep);
        else step1021();
    }

    void returnPlainly() { ask(RETURN_PLAIN); }

private:
    // Tells how many guard bosses' rewards the player would miss by returning now. Those of a sweep that hasn't ended
    // count, too, even if the army has fallen back behind their stages.
    void warnOfMissedGuards() {
        const BasicRecord& player = GetBasicInfo().unit;
        const CooldownRecord* sweep = GetCooldownMgr().GetCoolDownInfoByID(COOL_DEKARON_CLEAN);
        const bool sweeping = sweep && gameTime() < sweep->Flag[SWEEP_END];
        const int64_t guards = guardsToSweep(player, sweep) + (sweeping ? sweep->Flag[SWEEP_GOAL] - player.MaxMap2 : 0);
        const std::string missed = std::to_string(guards) + "位守将";
        child<Label>("hints")->set(guards <= 0 ? ""
                                   : sweeping  ? "扫荡还没结束，现在回城会错过" + missed + "的奖励。"
                                               : "还有" + missed + "可以扫荡，回城会错过这轮奖励。");
    }

    static bool isGuided() { return GetBasicInfo().unit.RookieStep <= STEP_CITY_RETURN; }

    static bool canDouble() { return !isGuided() && GetBasicInfo().unit.RoleLV >= RETURN_DOUBLES_FROM; }

    // Shows or hides the row with the return that doubles the medals. The row stands far from the other two buttons, so
    // that players who decline or return out of habit never pay.
    void showOffer(bool visible) {
        constexpr double ROW = 34;
        if (std::exchange(child("offer")->visible, visible) == visible) return;
        stretchWindow(*child("body"), child("offer")->position.y, visible ? ROW : -ROW);
    }

    void decline() {
        if (isGuided()) remove(), step1021();
        else close();
    }

    void returnForDiamonds() {
        if (GetBasicInfo().unit.Gold < RETURN_PRICE) return showTip("钻石数量不足");
        ask(RETURN_FOR_DIAMONDS);
    }

    void ask(ReturnKind kind) {
        if (refused(whyCityReturnIsShut())) {
            if (runHasFallenBack()) close();  // the guide shows the player what to do next
            return;
        }
        medalsBefore = GetBasicInfo().unit.Cup;
        levelBefore = GetBasicInfo().unit.RoleLV;
        Revive(kind);
    }

    void countUp(int64_t medals) {
        constexpr double BEGINS = .6, SECONDS = 1.1;
        const auto show = [this](int64_t now) { child<Label>("gained")->set("勋章 +" + std::to_string(now)); };
        show(0);
        run(sequence({delay(BEGINS), during(SECONDS, [=](Node&, double part) {
                          show(part < 1 ? int64_t(double(medals) * part) : medals);
                      })}));
    }

    // Shows the result. The fight is paused meanwhile, because on the server the player is already at stage 1 again.
    void returned(const Value& answer) {
        onTheWay = true;
        mGuiMgr.setIsCanClose(file, false);
        const bool wasPaused = std::exchange(gWorldData->isPause, true);
        countReturn();
        countUp(GetBasicInfo().unit.Cup - medalsBefore);
        child("body")->visible = false;
        child("homecoming")->visible = true;
        playEffect("level_up");
        const bool levelledUp = GetBasicInfo().unit.RoleLV > levelBefore;
        play("Timeline1", [this, wasPaused, levelledUp, ofSweep = field(answer, "rewardTab")] {
            close();
            gWorldData->isPause = wasPaused;
            GameScene_revive();
            freshMarchLayerNode();
            CardLayerRefreshView();
            const auto next = [levelledUp] { levelledUp ? showPlayerLvUp(0, showNewCountry) : showNewCountry(); };
            if (ofSweep.empty()) next();
            else ShowRewardTip(ofSweep, {}, next);
        });
    }

    static void showNewCountry() {
        showCountryInfo(GetBasicInfo().unit.Country, true, [] { startRookieStep(STEP_CLAIM_CITY_RETURN); });
        if (GetBasicInfo().unit.RookieStep == STEP_CLAIM_CITY_RETURN) pointTo("SMGui07_02");
    }

    int64_t medalsBefore = 0, levelBefore = 0;
    bool onTheWay = false;
};

}  // namespace

void SMGui30_01() {
    if (GetBasicInfo().unit.HistoryMaxMap <= RETURN_AFTER) return showTip("需要通关50关后方可进入，主公加油！");
    if (openMainTab(TAB_MARCH) && !isFightingBoss() && !findView<CityReturnView>()) openView<CityReturnView>();
}

void loadCityReturnDialog() {
    bindOpener("SMGui30_01", [](const Words&) { SMGui30_01(); });
}
