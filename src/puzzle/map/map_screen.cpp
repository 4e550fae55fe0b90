// Opening the map, step by step: sign-in, what the last level has brought, the ship's flight, notices and offers.
#include "puzzle/map/map_screen.h"

#include "dialogs/data_notices.h"
#include "engine/game_name.h"
#include "host/clock.h"
#include "host/notifications.h"
#include "login/live_update.h"
#include "net/connection.h"
#include "net/player.h"
#include "profile/cooldown.h"
#include "profile/name_dialogs.h"
#include "profile/notification_ids.h"
#include "profile/player_base.h"
#include "puzzle/carrier_payment.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_view.h"
#include "puzzle/map/popups.h"
#include "puzzle/mission_mgr.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/rankings.h"
#include "puzzle/windows/windows.h"
#include "runtime/openers.h"
#include "social/mail_mgr.h"
#include "social/social_mgr.h"
#include "ui/scene.h"

namespace puzzle {

// Calls the player back in the small hours of the fourth day.
static void setOfflineNotification() {
    const int64_t delay = ONE_DAY_SEC - gameTime() % ONE_DAY_SEC + 2 * ONE_DAY_SEC + 68880;
    scheduleNotification({.id = LOCAL_NOTIFY_3DAY_OFFLINE,
                          .title = gameName(),
                          .text = "亲，快回来吧，萌宠们盼望着您回来解救它们呢！",
                          .at = hostClock.now() + double(delay)});
}

MapView::MapView(bool probe, int64_t target)
    : View("Gui27"),
      probe(probe),
      target(target),
      furthest(GetMaxMap() - (probe ? 1 : 0)),
      revealing(probe),
      pages(child<TableView>("pages")) {
    bindMenu();
    on("XCmenuhomepageSelector27_02", &MapView::tapWayPoint);
    on("XCmenuhomepageSelector27_30", [](int level) { showFeaturePopup(level); });
    on("XCmenuhomepageSelector27_70", &MapView::tryGate);
    on("overlapanimation", &MapView::overlapanimation);
    on("XCmenuhomepageSelector27_149", [this] {
        moveship(furthest);
        popUpGateWayView(furthest);
    });
    fill(unlockMapCallback, &MapView::gateAnswered);
    fill(GetGlobleTopMapPlayerCallback, [this](const Value& top) {
        gui27_Table->MaxPlayerInfo = top;
        showTopPlayer();
    });
    watch(GetBasicInfo());
    watch(GetCooldownMgr());
    watch(GetMailMgr());
    watch(GetMissionMgr());
    watch(GetPlayerBase(), &MapView::showmyship);
    watch(GetSocialMgr(), &MapView::showMarks);
    repeatEvery(1, [this] {
        showPurses();
        showButtons();
    });
}

void MapView::opened() {
    showPages();
    placeShip();
    moveship(probe || target < MIN_MAPID || target > furthest ? furthest : target);
    gui27_Table->lastShown = GetMaxMap();
    setOfflineNotification();
    if (!playsPuzzle()) return;
    getTodayDailyMission();
    getActivityPlays();
    RequestGetTopmapPlayer();
    repeatPaidOrders();
    blockMap(true);
    after(0, [this] { showDailySignOnce(whileOpen(&MapView::gui27InitNextStep)); });
}

void MapView::refresh() {
    if (!revealing && furthest != GetMaxMap()) showAnew();
    showPurses();
    showButtons();
    refrshAllTips();
}

void MapView::showAnew() {
    gui27_Table->lastShown = furthest = GetMaxMap();
    showPages();
    placeShip();
    moveship(furthest);
}

void MapView::showDailySignOnce(Then then) {
    if (isSignedToday() || !CheckNetConnected() || std::exchange(gui27_Table->signInShown, true)) return then();
    win23_init(then, true);
}

void MapView::gui27InitNextStep() {
    LevelRun& run = *PGameData;
    const int64_t level = run.wayPoint;
    const int held = std::max(run.preHonor, 0), stars = level <= MAX_MAPID ? run.honor : 0;
    run.preHonor = run.honor;  // a later opening has nothing to tell of it
    const Then goOn = whileOpen([=, this] {
        if (stars > 0 && held == 0) leaveLevel(level);
        else if (probe) pushNewGateWayPoint();
        else gui27OnintLastCallBack();
    });
    if (stars == 3 && held < 3 && level > 1020) starMoveAnimation(level, held, goOn);
    else goOn();
}

void MapView::leaveLevel(int64_t level) {
    revealing = furthest < GetMaxMap();
    blockMap(true);
    showPages();
    featureAnimation(level, whileOpen([this] { revealing ? pushNewGateWayPoint() : gui27OnintLastCallBack(); }));
}

void MapView::featureAnimation(int64_t level, Then then) {
    const auto rescue = std::ranges::find(RESCUE_MISSIONS, level, &RescueMission::target);
    const MissionRecord* mission = rescue == RESCUE_MISSIONS.end() ? nullptr : GetMissionMgr().getUnit(rescue->id);
    if (mission && mission->isDone == RESCUE_DONE) PuzzleGui20Init(then);
    else if (level % 10 == 0 && keyOfStretch(level)) collectMoreKeysView(false, level, then);
    else then();
}

void MapView::gui27OnintLastCallBack() {
    blockMap(false);
    if (activityOf(target)) return openActivity(target);
    ShowOfflineTip();
    ShowDataConflictTip();
    if (CheckNetConnected()) OnCheckServerTime();
    introduceActivities();
    if (GetBasicInfo().CheckCodeVersion()) Login08_init(true);
    if (!gui27_Table->offersShown) refreshLWAR();
    refrshVIPgift(!std::exchange(gui27_Table->offersShown, true));
    if (g_client.GetLoginType() == LOGIN_TYPE_WECHAT && !runningEvent(COOL_WEXIN_AWARD)) {
        ShowLoginWexin(WEIXIN_REWARD);
        WeXinAward();
    }
    after(60, [this] {
        showTipAt("friends", "亲，加个密友吧");
        after(10, [this] { refrshAllTips(); });
    });
}

bool isMapOpen() { return bool(findView<MapView>()); }

void gui27Init(bool probe, int64_t target) {
    showScene("gateScene", make<MapView>(probe && GetMaxMap() > MIN_MAPID, target));
}

void returnToMap() {
    PGameData->gameFail = false;
    gui27Init(gui27_Table->lastShown != 0 && GetMaxMap() > gui27_Table->lastShown, PGameData->wayPoint);
}

void enterPuzzleMode() {
    if (GetBasicInfo().unit.RookieStep != 0) return gui27Init();
    setNameCallback3.fillOnce([] { gui27Init(); });
    Login11_init();
}

void JumpNewGateWay() {
    const auto map = findView<MapView>();
    if (!map) return returnToMap();
    map->leaveLevel(std::exchange(gui27_Table->lastShown, GetMaxMap()));
}

void freshGui27TableView() {
    const auto map = findView<MapView>();
    if (!map) return;
    map->showAnew();
    ShowDataConflictTip();
}

void loadMapScreen() {
    bindOpener("gui27Init", [](const Words& values) { gui27Init(false, wordNumber(values, 1)); });
}

}  // namespace puzzle
