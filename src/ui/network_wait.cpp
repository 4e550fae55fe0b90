#include "ui/network_wait.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "login/login_scene.h"
#include "net/connection.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "runtime/log.h"
#include "ui/scene.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/window_stack.h"

namespace {
constexpr double REVEAL = .8, NO_ANSWER = 20, RELOGIN = 5, WEAK = 2.2;
constexpr int OVER_ALL = 2000;

Ref<Layout> reloginNode, weakNetwork, clockError;

void attach(const std::shared_ptr<Layout>& overlay) {
    if (auto scene = director().scene()) scene->add(overlay, OVER_ALL);
}
bool stands(const Ref<Layout>& overlay) { return overlay && overlay->onScreen(); }
}  // namespace

bool StopShowCloseTip() {
    return stands(NetWorkingNode) || stands(reloginNode) || stands(weakNetwork) || stands(clockError);
}

// ---- A request and its answer

static Ref<Layout> lostContact;

static void CloseNetWorkingOverTime() {
    dlog("CloseNetWorkingOverTime time");
    if (lostContact) return;
    showTip02("主公，我们与服务器失去联系啦！\n点击确定重连吧！", [] { GetBasicInfo().JustCheckNet(); });
    lostContact = TwoButtonTip;
}

void ShowNetWorking() {
    dlog("ShowNetWorking");
    NetWorkingNode->remove();
    auto overlay = loadLayout("Loading003");
    NetWorkingNode = overlay;
    stackWindow(*overlay, "ShowNetWorking");
    overlay->blockTouches();
    auto figure = overlay->child("overlay");
    figure->visible = false;
    overlay->after(REVEAL, [figure] { figure->visible = true; });
    overlay->every(NO_ANSWER, CloseNetWorkingOverTime);  // again after a refusal, so that there is always a way out
    attach(overlay);
}

void CloseNetWorking() {
    g_client.status.bShowConTip = false;
    NetWorkingNode->remove();
    NetWorkingNode = {};
    lostContact->remove();
}

// ---- A connection that is brought back

void ShowReloginTip() {
    dlog("ShowReloginTip");
    reloginNode->remove();
    auto overlay = loadLayout("Loading005");
    reloginNode = overlay;
    overlay->blockTouches();
    overlay->after(RELOGIN, [] {
        dlog("CloseReloginOverTime");
        CloseReloginTip();
        g_client.status.bShowConTip = false;
        if (!isCheckNetAgainAndNetConnected) ShowStrongNetTip();
    });
    attach(overlay);
}

void CloseReloginTip() {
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
    tip->after(WEAK, [tip = tip.get()] { tip->remove(); });
    attach(tip);
}

// ---- The device's clock

void ShowTimeErrorTip() {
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

void CheckCurrentTimeAndServerTime(int64_t serverTime) {
    constexpr int64_t ALLOWED = 3600;
    if (std::abs(gameTime() - serverTime) > ALLOWED) ShowTimeErrorTip();
    else CloseTimeErrorTip();
}

void OnCheckServerTime() {
    CheckNetCallback = [](const Value& extra) {
        if (int64_t time = integer(field(extra, "time"))) CheckCurrentTimeAndServerTime(time);
    };
    GetBasicInfo().JustCheckNet();
}

void loadNetworkWait() {
    bindHandler("Loading003_01", [](Node&) {
        dlog("close net working manualy");
        CloseNetWorking();
    });
    bindHandler("OnCheckServerTime", [](Node&) { OnCheckServerTime(); });
    bindHandler("XCmenuhomepageSelector01_70", [](Node&) {
        switchScene("loadScene", [](Node&) { win01b_init(); });
    });
}
