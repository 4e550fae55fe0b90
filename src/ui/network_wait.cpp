/*
 * Shows what the player sees while the connection or the device's clock causes trouble: waiting
 * for an answer, reconnecting, a weak network, a wrong time. Each overlay has a reference of its
 * own, and showing one again first removes its predecessor, so no two of a kind pile up. Timers on
 * the overlays lead on: a long wait offers a reconnect, and a reconnect that takes too long ends
 * in the weak network tip.
 */
#include "ui/network_wait.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "heroes/hero_looks.h"
#include "login/login_scene.h"
#include "net/connection.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "runtime/log.h"
#include "ui/layout_effects.h"
#include "ui/scene.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/window_stack.h"

namespace {
// All in seconds.
constexpr double REVEAL = .8, NO_ANSWER = 20, RELOGIN = 5, WEAK = 2.2;
constexpr int64_t WALKER = 55202401;

Ref<Layout> reloginNode, weakNetwork, clockError;

void attach(const std::shared_ptr<Layout>& overlay) {
    // Without a running scene the overlay isn't shown at all.
    if (auto scene = director().scene()) scene->add(overlay, Z_WAITING);
}
bool stands(const Ref<Layout>& overlay) { return overlay && overlay->onScreen(); }
}  // namespace

bool StopShowCloseTip() {
    // True while at least one of the four overlays is on the screen; a reference that is merely
    // set isn't enough.
    return stands(NetWorkingNode) || stands(reloginNode) || stands(weakNetwork) || stands(clockError);
}

// Touches are blocked at once, but the picture appears only after `unseenSeconds`.
std::shared_ptr<Layout> showWaiting(const std::string& name, double unseenSeconds) {
    auto overlay = loadLayout("Loading003");
    stackWindow(*overlay, name);
    overlay->blockTouches();
    // Most answers come before anybody would see the figure, so it is only built then.
    overlay->after(unseenSeconds, [shown = overlay->child("overlay")] {
        shown->visible = true;
        if (auto figure = GetCardSprite(WALKER, .5)) shown->child("walker")->add(figure)->play("Walk", true);
    });
    attach(overlay);
    return overlay;
}

// ---- A request and its answer

static Ref<Layout> lostContact;

static void CloseNetWorkingOverTime() {
    dlog("CloseNetWorkingOverTime time");
    // The timer of ShowNetWorking comes back every 20 seconds; a dialog that is still open isn't
    // doubled.
    if (lostContact) return;
    showTip02("主公，我们与服务器失去联系啦！\n点击确定重连吧！", [] { GetBasicInfo().JustCheckNet(); });
    lostContact = TwoButtonTip;
}

void ShowNetWorking() {
    dlog("ShowNetWorking");
    NetWorkingNode->remove();
    auto overlay = showWaiting("ShowNetWorking", REVEAL);
    NetWorkingNode = overlay;
    overlay->every(NO_ANSWER, CloseNetWorkingOverTime);  // again after a refusal, so that there is always a way out
}

void CloseNetWorking() {
    g_client.status.bShowConTip = false;
    NetWorkingNode->remove();
    NetWorkingNode = {};
    // The answer has come, so the offer to reconnect goes as well.
    lostContact->remove();
}

// ---- A connection that is brought back

static void CloseReloginOverTime() {
    dlog("CloseReloginOverTime");
    CloseReloginTip();
    g_client.status.bShowConTip = false;
    if (!isCheckNetAgainAndNetConnected) ShowStrongNetTip();
}

void ShowReloginTip() {
    dlog("ShowReloginTip");
    reloginNode->remove();
    auto overlay = loadLayout("Loading005");
    reloginNode = overlay;
    overlay->blockTouches();
    // The timer belongs to the overlay. If NetReconnectCallBack closes it within 5 seconds, the
    // timeout doesn't come.
    overlay->after(RELOGIN, CloseReloginOverTime);
    attach(overlay);
}

void CloseReloginTip() {
    if (reloginNode) dlog("CloseReloginTip");
    reloginNode->remove();
    reloginNode = {};
}

void NetReconnectCallBack(bool success) {
    g_client.status.bShowConTip = false;
    CloseReloginTip();
    if (!success) ShowStrongNetTip();
}

void ShowStrongNetTip() {
    dlog("ShowStrongNetTip");
    weakNetwork->remove();
    auto tip = loadLayout("Help01");
    weakNetwork = tip;
    removeNodeByActionTime(*tip, WEAK);
    attach(tip);
}

// ---- The device's clock

void ShowTimeErrorTip() {
    // A window that is already there means that the clock was checked again and is still wrong.
    // Only then does the toast appear; the first time the window comes alone.
    if (clockError) {
        clockError->remove();
        showTip("检测到设备时间仍不正确，请修改后继续。", "cw");
    }
    auto window = loadLayout("Hint008");
    clockError = window;
    SceneTable["TimeErrorTip"] = window;
    window->blockTouches();
    attach(window);
}

void CloseTimeErrorTip() {
    clockError->remove();
    clockError = {};
}

// Both times are in seconds and may differ by an hour either way: 3600 apart still closes the
// window, 3601 opens it.
void CheckCurrentTimeAndServerTime(int64_t serverTime) {
    constexpr int64_t ALLOWED = 3600;
    if (std::abs(gameTime() - serverTime) > ALLOWED) ShowTimeErrorTip();
    else CloseTimeErrorTip();
}

void OnCheckServerTime() {
    // The callback is in place before the request goes out. An answer with no time, or with 0,
    // leaves the window as it is.
    CheckNetCallback.fillOnce([](const Value& extra) {
        if (int64_t time = integer(field(extra, "time"))) CheckCurrentTimeAndServerTime(time);
    });
    GetBasicInfo().JustCheckNet();
}

void loadNetworkWait() {
    bindHandler("Loading003_01", [](Node&) {
        dlog("close net working manualy");
        CloseNetWorking();
    });
    bindHandler("OnCheckServerTime", [](Node&) { OnCheckServerTime(); });
    bindHandler("XCmenuhomepageSelector01_70", [](Node&) { switchScene("loadScene", [](Node&) { win01b_init(); }); });
}
