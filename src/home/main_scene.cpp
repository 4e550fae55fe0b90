#include "home/main_scene.h"

#include "battle/stage_run.h"
#include "battle/view/battle_loading.h"
#include "battle/view/battle_view.h"
#include "battle/view/hero_bar.h"
#include "battle/view/round_label.h"
#include "battle/view/thrown_icons.h"
#include "dialogs/loading.h"
#include "dialogs/offline_reward.h"
#include "dialogs/tooltip.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/frame_room.h"
#include "heroes/card_mgr.h"
#include "home/coin_info.h"
#include "home/hangup_layer.h"
#include "home/hangup_mgr.h"
#include "home/mine/mine_requests.h"
#include "home/speed_up.h"
#include "home/town/town.h"
#include "items/equipment/item_group_mgr.h"
#include "modes/campaign/conquest_map.h"
#include "modes/campaign/map_mgr.h"
#include "modes/challenges/challenge_hub.h"
#include "modes/challenges/hub_screen.h"
#include "net/player.h"
#include "profile/army_mgr.h"
#include "profile/basic_info.h"
#include "profile/player_base.h"
#include "quests/guide/guide_banner.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_state.h"
#include "quests/guide/guide_steps.h"
#include "runtime/game_clock.h"
#include "ui/display.h"
#include "ui/scene.h"
#include "ui/view.h"

namespace {

// The visible part of the battlefield. It is large enough to keep the upper rows clear of the buttons, and to show what
// archers shoot at.
constexpr Rect FIELD{-20, 262, 400, 259};
constexpr double FIELD_ZOOM = 0.8;
// On taller devices, the fight gets up to so many points of the extra height. The open tab below it gets the rest.
constexpr double FIELD_ROOM = 40;
constexpr double NEWS_SECONDS = 10;

Declared<std::map<std::string, std::shared_ptr<Layout>>> layerManager;
TimerId mineCheck = 0;

// Lets a fallen enemy's loot fly to the player's balance of idle gold, unless a window covers the fight.
void showDrop(BattleView& view, const Card& fallen, const Value& drop) {
    setHangupViewTotalTitle(GetCoinInfo().coin);
    if (isCovered(view)) return;
    auto purse = getTempIconSpritePoint();
    if (std::string gold = text(field(drop, "reward")); !gold.empty())
        popIconsAnimation(view, fallen, purse,
                          [gold] { SMGui01DropIconAnimation("+" + coin::create(gold).getcoinstring()); });
    const Value& items = field(drop, "itemReward");
    std::vector<std::string> pictures;
    for (auto& item : items)
        if (auto look = lookOf(integer(at(item, 1)))) pictures.push_back(look->picture);
    if (!pictures.empty())
        popItemIconsAnimation(view, fallen, pictures, [items] { SMGui01DropItemIconAnimation(items); });
}

// Asks the server for the loot of each fallen enemy. The enemy's figure exists until the next round of the fight, so
// the loot can still fly out of it when the answer arrives. Later answers show nothing.
void askForDrops(const std::shared_ptr<BattleView>& view) {
    view->world->mapPushKillBossDrop = [shown = Ref<BattleView>(view)](Card& fallen) {
        if (fallen.group != CardGroupEnemy) return;
        GetMapMgr().KillBossDrop(
            shown->world->currRound, [shown, &fallen, round = shown->world->round](const Value& drop) {
                if (shown && shown->world->round == round && !shown->world->isPause && !shown->world->isOver)
                    shown->whenSeenToFall(fallen, [=, &fallen] { showDrop(*shown, fallen, drop); });
            });
    };
}

// Returns the visible part of the battlefield on this device. Taller devices mostly show more sky, so that heads aren't
// hidden by buttons.
Rect shownField() {
    constexpr double GROUND = .35;
    const double more = roomLeft(FIELD_ROOM) / FIELD_ZOOM;
    return {FIELD.x, FIELD.y - more * GROUND, FIELD.w, FIELD.h + more};
}

void makeRoomForFight(Layout& screen) {
    const double more = roomLeft(FIELD_ROOM);
    auto battle = screen.child("battle");
    battle->size.h += more;
    battle->position.y -= more / 2;
    screen.child("foot")->position.y -= more;
}

std::shared_ptr<GameScene> buildFight(Layout& screen) {
    auto world = std::make_shared<GameScene>(CombatTypeMap);
    auto run = std::make_shared<StageRun>(world);
    gStageRun = run;
    auto battle = screen.child("battle");
    auto view = battle->add(make<BattleView>(world, shownField(), FIELD_ZOOM));
    constexpr double BANNER = 22;
    if (guideHasBanner()) view->stripDrop = BANNER;
    askForDrops(view);
    auto doors = battle->add(loadLayout("SMGui01.02"));
    doors->scale.y = battle->size.h / (battle->size.h - roomLeft(FIELD_ROOM));
    run->mask = [run = run.get(), doors = Ref<Layout>(doors)](bool closes) {
        doors->play(closes ? "Timeline1" : "Timeline2");
        if (closes && !isBehindWindow()) playEffect("gates");
    };
    // The fight's music starts again, because the fanfare after a boss plays only once.
    run->resumed = [] { startMusic("combatScene"); };
    screen.onExit.push_back([run] { gStageRun.reset(); });  // the endless fight ends when the main screen closes
    return world;
}

// ---- What the main screen does once its fight is built

// Opens the tab with the idle tasks if another tab couldn't be opened because it is locked. `opened` says whether that
// tab has opened, and is returned.
bool orIdleTasks(bool opened) {
    if (!opened) openMainTab(TAB_HANGUP);
    return opened;
}

// Chooses the tab that is open when the main screen appears. After a fight in the arena, a trial, a tower or against
// the world boss, it is the tab with these challenges.
void openFirstTab(MissionType previousMode) {
    const int64_t step = GetBasicInfo().unit.RookieStep;
    switch (previousMode) {
        case MissionType_WorldBoss:
            keepWorldBoss(SMGui15Table->otherData);
            [[fallthrough]];
        case MissionType_Instance:
        case MissionType_Tower:
            orIdleTasks(openChallenges(previousMode == MissionType_Tower ? HUB_TOWER : HUB_TRIALS));
            return;
        case MissionType_PVP:
            if (orIdleTasks(openChallenges(HUB_ARENA)) && step >= STEP_SOUL_LEVEL) SMGui0501_01();
            return;
        default:
            orIdleTasks(openMainTab(step < STEP_GUIDE_OVER ? TAB_MARCH : TAB_HANGUP));
    }
}

// Shows the rewards for the player's absence, if there are any. After that the guide, which teaches new players,
// continues.
void showTimeAway(Layout& screen) {
    const Value reward = std::exchange(*getOfflineRewardCallback, {});
    if (reward.is_null()) resumeGuide();
    else showOfflineRewardTip(screen.parent()->shared_from_this(), reward, resumeGuide);
}

void begin(Layout& screen, MissionType previousMode) {
    screen.child("stage")->add(make<RoundLabel>());
    screen.child("heroBar")->add(make<HeroBar>());
    screen.child("guide")->add(makeGuideBanner());
    openFirstTab(previousMode);
    SMGui01_refreshHeadInfo();
    gWorldData->isPause = !NoRookie && GetBasicInfo().unit.RookieStep <= STEP_FIRST_TASK;
    showTimeAway(screen);
}

// ---- Regular updates of the main screen

void everyFrame(double) {
    GetHangupdMgr().countCycles();
    if (*SMGui01_refreshSpeedUp_Flag && gWorldData->combatType == CombatTypeMap) SMGui01_refreshSpeedUp();
    refreshEnsignPanel();
}

// Updates the parts of the main screen that change with the time, or that no notification updates.
void everySecond() {
    SMGui01_refreshRedPoint();
    refreshMainSceneTopBar();
    refreshMainSceneFunc();
    // Rewards for an absence can also arrive while the game is open, after the device has slept. They are shown when no
    // window is open, and no animation blocks the screen, because another window may open at its end.
    if (Layout& screen = *SMGui01_Table->gameLayer;
        !getOfflineRewardCallback->is_null() && !isCovered(screen) && !keepsTouchesAway(screen))
        showTimeAway(screen);
}

// Collects the gold mine's output automatically. This continues during other fights, and stops when the player has
// logged out.
void checkMine() {
    if (!g_client.IsInGame()) EndSMGui01Schedule();
    else if (getAutoMineTime() == 0) autoGetMine();
}

void enter(Layout& screen) {
    if (!mineCheck) mineCheck = director().every(1, checkMine);
    screen.every(NEWS_SECONDS, rollNextLine);
    rollNextLine();
    SMGui01_refreshRedPoint();
    screen.every(1, everySecond);
    screen.onFrame = everyFrame;
}

// The main screen. The handlers of its buttons are registered globally, in main_menus.cpp.
class MainView : public View {
public:
    MainView() : View("SMGui01") {
        stackAs("SceneTable.combatScene", false);
        for (auto [purse, currency] : {std::pair{"gold", GOLD}, {"coins", MONEY}, {"cup", CUP}})
            addTip(child("money")->child<Button>(purse), currency);
        for (const NetAbstract* shown : std::initializer_list<const NetAbstract*>{
                 &GetBasicInfo(), &GetPlayerBase(), &GetCardMgr(), &GetArmyMgr(), &GetItemGroupMgr()})
            watch(*shown, [] { refreshMainSceneTopBar(), SMGui01_refreshRedPoint(); });
        fill(MapUploadCallback, [] {  // the army has reached another stage
            freshMarchLayerNode();
            if (cityReturnIsDue()) startRookieStep(STEP_CITY_RETURN);
            refreshGuideAnimationTip();
            offerGuideTask();
        });
    }

private:
    void closed() override { layerManager->clear(); }
};

// Builds the main screen. It is hidden by the loading screen until its fight is ready.
void SMGui01_init(Node& scene, MissionType previousMode, std::function<void()> ready) {
    auto layer = std::dynamic_pointer_cast<Layout>(scene.children().front());
    Layout& screen = *layer;
    SMGui01_Table->gameLayer = layer;
    screen.onEnter.push_back([&screen] { enter(screen); });

    makeRoomForFight(screen);
    refreshMainSceneTopBar();
    refreshMainSceneFunc();
    screen.child<Layout>("ensign")->play("Timeline2");
    showMainSceneEnsign(GetBasicInfo().unit.RookieStep >= STEP_SOUL_SKILL);
    SMGui01_refreshSpeedUpInfo();
    GetHangupdMgr().onEarned = showHangupEarned;
    auto start = [&screen, previousMode, ready] {
        begin(screen, previousMode);
        // The loading screen still covers the main screen, and would take a window with it when it closes. A timer of
        // the main screen only starts after that.
        if (ready) screen.after(0, ready);
    };
    loadingScene_init(GameScene_init([&screen] { return buildFight(screen); }, start), scene.shared_from_this(),
                      CombatTypeMap);
}

}  // namespace

void gotoMainScene(MissionType previousMode, std::function<void()> ready) {
    GameScene_end();
    gui01_Table->isHome = false;
    showScene("combatScene", make<MainView>(),
              [&](Node& scene) { SMGui01_init(scene, previousMode, std::move(ready)); });
}

void EndSMGui01Schedule() { director().cancel(std::exchange(mineCheck, 0)); }

void pushCacheLayer(const std::string& key, const std::shared_ptr<Layout>& layer) { layerManager->emplace(key, layer); }

std::shared_ptr<Layout> popCacheLayer(const std::string& key) {
    auto found = layerManager->find(key);
    return found == layerManager->end() ? nullptr : found->second;
}
