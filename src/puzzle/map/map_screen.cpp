// Opening the map, step by step: sign-in, what the last level has brought, the ship's flight, notices and offers.
#include "puzzle/map/map_screen.h"

#include "dialogs/data_notices.h"
#include "dialogs/waiting.h"
#include "engine/game_name.h"
#include "host/clock.h"
#include "host/notifications.h"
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
#include "puzzle/sign_in_requests.h"
#include "puzzle/tutorial/dispatcher.h"
#include "puzzle/tutorial/story.h"
#include "puzzle/windows/windows.h"
#include "runtime/openers.h"
#include "social/mail_mgr.h"
#include "social/social_mgr.h"
#include "ui/scene.h"

namespace puzzle {

// Schedules a notification for players who don't come back: at 19:08 UTC, on the third day after today.
static void setOfflineNotification() {
    const int64_t delay = ONE_DAY_SEC - gameTime() % ONE_DAY_SEC + 2 * ONE_DAY_SEC + 68880;
    scheduleNotification({.id = LOCAL_NOTIFY_3DAY_OFFLINE,
                          .title = gameName(),
                          .text = "亲，快回来吧，萌宠们盼望着您回来解救它们呢！",
                          .at = hostClock.now() + double(delay)});
}

static bool isRescueDone(int64_t level) {
    const auto rescue = std::ranges::find(RESCUE_MISSIONS, level, &RescueMission::target);
    const MissionRecord* mission = rescue == RESCUE_MISSIONS.end() ? nullptr : GetMissionMgr().getUnit(rescue->id);
    return mission && mission->isDone == RESCUE_DONE;
}

static int64_t levelPassedMeanwhile() {
    const int64_t level = gui27_Table->lastShown;
    return level != 0 && !gui27_Table->lastShownPassed && isPassed(levelRecord(level)) ? level : 0;
}

MapView::MapView(bool probe, int64_t target)
    : View("Gui27"),
      probe(probe),
      target(target),
      newlyPassed(levelPassedMeanwhile()),
      furthest(GetMaxMap() - (probe ? 1 : 0)),
      revealing(probe),
      pages(child<TableView>("pages")) {
    bindMenu();
    fill(dataWasReset, freshGui27TableView);
    on("XCmenuhomepageSelector27_02", &MapView::tapWayPoint);
    on("XCmenuhomepageSelector27_30", [](int level) { showFeaturePopup(level); });
    on("XCmenuhomepageSelector27_70", &MapView::tryGate);
    on("overlapanimation", &MapView::overlapanimation);
    on("XCmenuhomepageSelector27_149", [this] {
        moveship(furthest);
        leadToLevel(nextLevel(levelRecord(furthest)));
    });
    fill(unlockMapCallback, &MapView::gateAnswered);
    fill(buyVIP2Callback, [] { showSuccessBuyVip(2); });
    fill(GetGlobleTopMapPlayerCallback, [this](const Value& top) {
        gui27_Table->MaxPlayerInfo = top;
        showTopPlayer();
    });
    watch(GetBasicInfo());
    watch(GetCooldownMgr());
    watch(GetMailMgr());
    watch(GetMissionMgr());
    watch(GetPlayerBase(), &MapView::showmyship);
    watch(GetSocialMgr(), &MapView::showfriendship);
    repeatEvery(1, [this] {
        showPurses();
        showButtons();
    });
    repeatEvery(60, &MapView::fetchToday);
}

void MapView::opened() {
    // On a tall screen the bars stand further apart, and the scroll fills the space between them.
    const double up = child("UpLayer")->position.y, down = child("DownLayer")->position.y;
    pages->size.h += up - down;
    pages->position.y += (up + down) / 2;
    showPages();
    placeShip();
    moveship(probe || target < MIN_MAPID || target > furthest ? furthest : target);
    rememberProgress();
    setOfflineNotification();
    if (!playsPuzzle()) return;
    RequestGetTopmapPlayer();
    GetSocialMgr().sendServer("getList");  // friends may have moved on while the player was in a level
    repeatPaidOrders();
    repeatSignIns();
    blockMap(true);
    after(0, [this] { showDailySignOnce(whileOpen(&MapView::gui27InitNextStep)); });
}

// Fetches today's mission and today's free plays of the activities. Called every minute, since a new day may begin
// while the map is open.
void MapView::fetchToday() {
    if (!playsPuzzle() || !CheckNetConnected()) return;
    if (!runningEvent(COOL_EVENT_DAY_MISSION)) getTodayDailyMission();
    if (!runningEvent(COOL_STARWAR)) getActivityPlays();
}

void MapView::rememberProgress() {
    gui27_Table->lastShown = GetMaxMap();
    gui27_Table->lastShownPassed = isPassed(levelRecord(GetMaxMap()));
}

void MapView::refresh() {
    if (!revealing && furthest != GetMaxMap()) showAnew();
    showPurses();
    showButtons();
    refrshAllTips();
}

void MapView::showAnew() {
    furthest = GetMaxMap();
    rememberProgress();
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
    run.preHonor = run.honor;  // so that the next opening of the map doesn't celebrate this level again
    const Then goOn = whileOpen([=, this] {
        if (newlyPassed) leaveLevel(newlyPassed);
        else if (probe) pushNewGateWayPoint();
        else if (stars > held && isRescueDone(level)) PuzzleGui20Init(whileOpen(&MapView::gui27OnintLastCallBack));
        else gui27OnintLastCallBack();
    });
    if (stars == 3 && held < 3 && level > 1020) starMoveAnimation(level, held, goOn);
    else goOn();
}

void MapView::leaveLevel(int64_t level) {
    revealing = furthest < GetMaxMap();
    rememberProgress();
    blockMap(true);
    showPages();
    featureAnimation(level, whileOpen([this] { revealing ? pushNewGateWayPoint() : gui27OnintLastCallBack(); }));
}

void MapView::featureAnimation(int64_t level, Then then) {
    if (isRescueDone(level)) PuzzleGui20Init(then);
    else if (level % 10 == 0) collectMoreKeysView(false, level, then);
    else then();
}

// Runs as the last step after the map has opened, and after the map has shown a new level.
void MapView::gui27OnintLastCallBack() {
    blockMap(false);
    if (std::exchange(newsShown, true)) return;
    if (activityOf(target)) openActivity(target);
    else showNews();
    if (CheckNetConnected()) OnCheckServerTime();
    after(60, [this] { friendTip = true, refrshAllTips(); });
    after(70, [this] { friendTip = false, refrshAllTips(); });
}

void MapView::showNews() {
    const bool firstOfLogin = !std::exchange(gui27_Table->offersShown, true);
    refrshVIPgift(firstOfLogin);
    if (firstOfLogin) refreshLWAR();
    introduceActivities();
    refrshVersionReward();
    if (getIsVIP1()) showSuccessBuyVip(1);
    showChatLoginNotices();
    ShowOfflineTip();
    ShowDataConflictTip();
}

bool isMapOpen() { return bool(findView<MapView>()); }

void gui27Init(bool probe, int64_t target) {
    if (isMapOpen()) return;
    showScene("gateScene", make<MapView>(probe && GetMaxMap() > MIN_MAPID, target));
}

void returnToMap() {
    PGameData->gameFail = false;
    gui27Init(gui27_Table->lastShown != 0 && GetMaxMap() > gui27_Table->lastShown, PGameData->wayPoint);
}

void enterPuzzleMode() {
    if (GetBasicInfo().unit.RookieStep != 0) return gui27Init();
    setNameCallback3.fillOnce([] {
        if (!ENABLE_ROOKIE2()) return gui27Init();
        // A new player sees the opening scenes and plays the first level before the map. When the map opens later, the
        // ship flies on from the first level.
        gui27_Table->lastShown = MIN_MAPID;
        ResetCGAnimation();
        CGAnimation();
    });
    Login11_init();
}

void JumpNewGateWay() {
    const auto map = findView<MapView>();
    if (!map) return returnToMap();
    map->leaveLevel(gui27_Table->lastShown);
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
