#include "login/reconnect.h"

#include "engine/audio_device.h"
#include "engine/director.h"
#include "engine/pictures.h"
#include "host/log.h"
#include "login/live_update.h"
#include "login/login.h"
#include "login/login_errors.h"
#include "login/login_scene.h"
#include "net/messages.h"
#include "net/network_wait.h"
#include "net/unanswered.h"
#include "profile/basic_info.h"
#include "profile/notification_schedule.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "social/invitation.h"
#include "social/messages_mgr.h"
#include "ui/confirm.h"
#include "ui/window_stack.h"

static void LoginReconnect() {
    ConnectRemoteServer(g_client.status.gateIP, g_client.status.gatePort, [] {
        SendServer("C_G_HandleClientReconnectGate", g_client.getAccountId(),
                   Packet().write(g_client.GetUID(), unanswered.lastAnswer));
    });
}

void G_C_HandleClientReconnectGateResp(int64_t result, Packet&) {
    if (result != ERROR_NONE) {
        network_log("重连失败， 需要重新登录");
        // The client logs in again without a pause, because the servers are reachable and only the old login has ended.
        LuaSetConnectSleepTime(0);
        return OnServerReturnErrorInGame(result);
    }
    g_client.SetStatus(NET_OK);
    CloseNetWorking();
    ReConnectToCheckViewCallBack();
    repeatRequests();
    // Fetches the chat lines that were sent while the connection was broken. The chat keeps its other lines.
    GetMessageMgr().sendServer("getRecentMsgs");
    LuaSetConnectSleepTime(0);
}

static void takeStep(LoginState state) {
    switch (state) {
        case NET_ACCOUNT:
            return LoginAccount();
        case NET_GATE:
            return LoginGate();
        case NET_PLAYER:
            return LoginPlayer();
        case NET_CHECK_DATA:
            return LoginCheckPacket();
        case NET_RECONNECT:
            return LoginReconnect();
        case NET_NONE:
        case NET_OK:
            return;
    }
}

void loadReconnect() {
    takeLoginStep = takeStep;
    loginFailed = OnLoginError;
}

void NetCacheLoop() {
    if (!g_client.status.bNeedReconnect) return showWhyTheGameEnds();
    int64_t& since = g_client.status.netConnectTime;
    // Ends a login attempt after 15 seconds without an answer. There is no time limit while a new app must be
    // installed.
    if (since == 0 || gameTime() - since <= 15 || g_currNetVersion >= UPDATE_NEW_APP) return;
    since = 0;
    if (!g_client.IsInGame()) return LoginOutOfTimeCallBack();
    // In the game, attempts to connect are repeated without end, with a pause after each.
    LuaSetConnectSleepTime(RETRY_SECONDS);
    g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
}

// ---- The game goes into the background and returns

static std::optional<int64_t> leftAt;

void OnEnterBackground() {
    if (g_client.IsInGame()) GetBasicInfo().sendEnterBackgroundTime();
    if (g_client.player) scheduleAllReminders();  // there is no player yet while the game loads
    muteAudio(true);
    g_client.status.bShowConTip = false;
    leftAt = gameTime();
    IsInBackground = true;
}

void deviceHasSlept(int64_t seconds) {
    if (leftAt) *leftAt += seconds;
    clockHasChanged();  // the server then also sends what the player has earned while the device slept
    releasePictures();  // some graphics drivers lose them during the sleep
}

void clockHasChanged() {
    if (g_client.IsInGame()) GetBasicInfo().sendServer("checkNet");
}

// True if the player is on the first screen of a game mode, and no window, animation or payment blocks it. Anywhere
// else a new login could end what they have begun, such as a fight, a match-3 level or a text.
static bool isIdle() {
    const Node& scene = *director().scene();
    const bool isFirstScreen = scene.name == "combatScene" || scene.name == "homeScene" || scene.name == "gateScene";
    return isFirstScreen && !isCovered(scene) && !keepsTouchesAway(scene);
}

void OnEnterForeground() {
    muteAudio(false);
    IsInBackground = false;
    const int64_t away = gameTime() - std::exchange(leftAt, {}).value_or(gameTime());
    if (g_client.IsInGame()) GetBasicInfo().sendEnterForegroundTime();
    followInvitation();
    if (std::exchange(goingAppStore, false) && away >= 20) goStoreCallback();
    if (away > 7200)
        director().after(0.1, [] {
            if (isIdle()) ShowJustTip("主公，您已离开游戏太久，请重新登录！！", backToLoginScene, -130);
            else clockHasChanged();  // the server pays for the absence now, as no login will do it
        });
}
