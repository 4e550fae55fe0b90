#include "home/main_scene.h"

#include "battle/battle_loading.h"
#include "battle/battle_view.h"
#include "battle/hero_bar.h"
#include "battle/round_label.h"
#include "battle/stage_run.h"
#include "battle/thrown_icons.h"
#include "home/coin_info.h"
#include "home/hangup_layer.h"
#include "home/hangup_mgr.h"
#include "home/speed_up.h"
#include "modes/map_mgr.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "runtime/game_clock.h"
#include "ui/display.h"
#include "ui/features.h"
#include "ui/loading.h"
#include "ui/offline_reward.h"
#include "ui/scene.h"
#include "ui/window_stack.h"

namespace {

constexpr Rect FIELD{0, 280, 320, 207};  // the part of the battlefield that shows
constexpr int64_t GUIDE_OVER = 1047, FIGHT_WAITS = 1001, ENSIGN_COMES = 1029, ARENA_KNOWN = 1027;
constexpr double NEWS_SECONDS = 10;

// What a fallen enemy has left flies to the purse. An answer that comes after the fight shows nothing.
void showDrop(BattleView& view, const Card& fallen, const Value& drop) {
    setHangupViewTotalTitle(GetCoinInfo().coin);
    auto purse = getTempIconSpritePoint();
    if (std::string gold = text(field(drop, "reward")); !gold.empty() && purse)
        popIconsAnimation(view, fallen, *purse, [gold] { SMGui01DropIconAnimation("+" + coin::create(gold).getcoinstring()); });
    const Value& items = field(drop, "itemReward");
    std::vector<std::string> pictures;
    for (auto& item : items)
        if (auto look = lookOf(integer(at(item, 1)))) pictures.push_back(look->picture);
    if (!pictures.empty()) popItemIconsAnimation(view, fallen, pictures, [items] { SMGui01DropItemIconAnimation(items); });
}

// Fallen figures stay in memory until the next round.
void askForDrops(const std::shared_ptr<BattleView>& view) {
    view->world->mapPushKillBossDrop = [shown = Ref<BattleView>(view)](Card& fallen) {
        if (fallen.group != CardGroupEnemy) return;
        GetMapMgr().KillBossDrop(shown->world->currRound, [shown, &fallen, round = shown->world->round](const Value& drop) {
            if (shown && shown->world->round == round && !shown->world->isPause && !shown->world->isOver) showDrop(*shown, fallen, drop);
        });
    };
}

std::shared_ptr<GameScene> buildFight(Layout& screen) {
    auto world = std::make_shared<GameScene>(CombatTypeMap);
    auto run = std::make_shared<StageRun>(world);
    gStageRun = run;
    auto battle = screen.child("battle");
    auto view = battle->add(make<BattleView>(world, FIELD));
    askForDrops(view);
    auto doors = battle->add(loadLayout("SMGui01.02"));
    run->mask = [run = run.get(), doors = Ref<Layout>(doors)](bool closes) { doors->play(closes ? "Timeline1" : "Timeline2"); };
    screen.onExit.push_back([run] { gStageRun.reset(); });  // the screen keeps the run alive
    return world;
}

// How far the dragon soul has recovered since its last call.
void showEnsignReady() {
    const Card* ensign = gWorldData->ensigns[CardGroupFriend].card.get();
    const double wait = ensign ? ensign->SkillID1_CD : 0;
    SMGui01_Table->gameLayer->child<Progress>("ensignReady")->part = wait > 0 ? std::min(ensign->CDTime / wait, 1.) : 0;
}

void everyFrame(double) {
    GetHangupdMgr().countCycles();
    SMGui01_refreshSpeedUp();
    showEnsignReady();
    SMGui01_refreshRedPoint();
}

// At 05:00 the day's red points light up again.
void everySecond() {
    static int64_t day = 0;
    if (const int64_t today = gameDayOf(gameTime()); std::exchange(day, today) != today) refreshAllRedPoints();
    refreshMainSceneTopBar();
    refreshMainSceneFunc();
}

// Whoever comes from a challenge goes on there.
void openFirstTab(MissionType previousMode) {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    switch (previousMode) {
        case MissionType_PVP:
            if (step < ARENA_KNOWN) return;
            [[fallthrough]];
        case MissionType_Instance:
        case MissionType_WorldBoss:
        case MissionType_Tower:
            openMainTab(TAB_CHALLENGES);
            if (previousMode == MissionType_PVP && hasOpener("SMGui0501_01")) goTo("SMGui0501_01");
            return;
        default: openMainTab(step < GUIDE_OVER ? TAB_MARCH : TAB_HANGUP);
    }
}

void begin(Layout& screen, MissionType previousMode) {
    screen.child("stage")->add(make<RoundLabel>());
    screen.child("heroBar")->add(make<HeroBar>());
    openFirstTab(previousMode);
    showMainSceneEnsign(GetBasicInfo().unit.RookieStep >= ENSIGN_COMES);
    gWorldData->isPause = GetBasicInfo().unit.RookieStep <= FIGHT_WAITS;
    if (const Value reward = std::exchange(getOfflineRewardCallback, {}); !reward.is_null()) showOfflineRewardTip(screen.parent()->shared_from_this(), reward);
}

void enter(Layout& screen) {
    stackWindow(screen, "SceneTable.combatScene", {}, false);
    refreshAllRedPoints();
    refreshMainSceneTopBar();
    screen.onFrame = everyFrame;
    screen.every(1, everySecond);
    screen.every(NEWS_SECONDS, rollNextLine);
    rollNextLine();
}

}  // namespace

void gotoMainScene(MissionType previousMode, std::function<void()> ready) {
    GameScene_end();
    switchScene("combatScene", [previousMode, ready](Node& scene) {
        auto screen = std::dynamic_pointer_cast<Layout>(scene.children().front());
        SMGui01_Table->gameLayer = screen;
        refreshMainSceneTopBar();
        refreshMainSceneFunc();
        GetHangupdMgr().onEarned = [](const coin& earned) { SMGui01DropIconAnimation("+" + earned.getcoinstring()); };
        screen->onEnter.push_back([screen = screen.get()] { enter(*screen); });
        loadingScene_init(GameScene_init([screen = screen.get()] { return buildFight(*screen); },
                                         [screen = screen.get(), previousMode, ready] {
                                             begin(*screen, previousMode);
                                             if (ready) ready();
                                         }),
                          scene.shared_from_this(), CombatTypeMap);
    });
}
