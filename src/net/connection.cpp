#include "net/connection.h"

#include "engine/audio.h"
#include "engine/director.h"
#include "host/http.h"
#include "host/settings.h"
#include "host/transport.h"
#include "login/login_scene.h"
#include "net/login.h"
#include "net/login_errors.h"
#include "net/messages.h"
#include "profile/basic_info.h"
#include "runtime/game_clock.h"
#include "runtime/log.h"
#include "runtime/result_codes.h"
#include "ui/confirm.h"
#include "ui/network_wait.h"
#include "ui/notification_schedule.h"

// ---- The connection

namespace {
struct ServerLink {
    std::shared_ptr<Connection> connection;
    std::shared_ptr<void> attempt;   // under way
    std::optional<TimerId> waiting;  // an attempt that hasn't begun
    double delay = 0;
    std::function<void()> connected;
} server;

void OnClientConnected(bool success) {
    if (success) {
        g_client.status.bNetConnect = LoginStatus::CONNECTED;
        if (auto connected = std::exchange(server.connected, nullptr)) connected();
        return;
    }
    // The continuation stays, so a later successful connection still runs it.
    LuaSetConnectSleepTime(15);
    g_client.status.bNetConnect = LoginStatus::NOT_CONNECTED;
    g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
}

void OnClientDisconnected() {
    g_client.status.bNetConnect = LoginStatus::NOT_CONNECTED;
    g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
}

void receive(const Value& message) {
    if (message.is_array() && message.size() == 2 && message[0].is_number_integer())
        DISPATCH_NET(message[0].get<int64_t>(), message[1]);
    else logerror("Lua_dispatch_message msg is nil and size is 0");
}
}  // namespace

void ConnectServer(const std::string& host, int port) {
    DisconnectServer();
    auto connect = [host, port] {
        server.waiting.reset();
        server.attempt = connectTo(host, port, [](std::shared_ptr<Connection> connection) {
            server.attempt.reset();
            server.connection = std::move(connection);
            if (server.connection) {
                server.connection->onMessage = receive;
                server.connection->onClosed = [] {
                    server.connection.reset();
                    OnClientDisconnected();
                };
            }
            OnClientConnected(bool(server.connection));
        });
    };
    if (server.delay > 0) server.waiting = director().after(server.delay, connect);
    else connect();
}

void DisconnectServer() {
    if (server.waiting) director().cancel(*server.waiting);
    server.waiting.reset();
    server.attempt.reset();
    if (auto connection = std::exchange(server.connection, nullptr)) connection->close();
}

bool clua_checkConnectted() { return bool(server.connection); }
bool clua_checkConnectting() { return server.attempt || server.waiting; }
void LuaSetConnectSleepTime(double seconds) { server.delay = seconds; }

void cClientSend(Service service, int64_t target, const Value& values) {
    if (server.connection) server.connection->send({service, 0, target, values});
}

void ConnectRemoteServer(const std::string& host, int port, std::function<void()> connected) {
    g_client.status.bNetConnect = LoginStatus::CONNECTING;
    server.connected = std::move(connected);
    // An attempt's 15 seconds count from when it really begins.
    g_client.status.netConnectTime = gameTime() + int64_t(server.delay);
    ConnectServer(host, port);
}

// ---- What screens use

bool isCheckNetAgainAndNetConnected = false;
std::function<void()> ReConnectToCheckViewCallBack;

bool CheckNetConnected(bool show) {
    if (show) g_client.status.bShowConTip = true;
    if (clua_checkConnectted()) return true;
    if (show) {
        network_log("no connection, reconnecting");
        ShowReloginTip();
        g_client.ReConnect();
    }
    return false;
}

void runReConnectCallBack() {
    if (auto call = std::exchange(ReConnectToCheckViewCallBack, nullptr)) call();
}

namespace {
struct Waiting {
    Replay action;
    double seconds = 0;
    std::optional<TimerId> timer;
    std::shared_ptr<HttpCall> probe;
} waiting;

void stopWaiting() {
    if (waiting.timer) director().cancel(*waiting.timer);
    if (waiting.probe) waiting.probe->cancel();
    waiting = {};
}

// One probe a wait: it may fail for a while, and then the server is as far away as the network.
void probeNetwork() {
    if (waiting.probe || !waiting.action.withoutServer || reachabilityUrl.empty()) return;
    waiting.probe = httpSend({.url = reachabilityUrl}, [call = waiting.action.withoutServer](const HttpAnswer& answer) {
        if (answer.status != 0) call();
    });
}

void aCheckNetConnectedAgain() {
    waiting.seconds -= 0.2;
    if (waiting.seconds <= 1e-9) return stopWaiting();
    if (!CheckNetConnected()) return probeNetwork();
    auto call = waiting.action.connected;
    stopWaiting();
    CloseReloginTip();
    isCheckNetAgainAndNetConnected = true;
    call();
    isCheckNetAgainAndNetConnected = false;
}
}  // namespace

std::string reachabilityUrl;

void replayWhenConnected(double seconds, Replay action) {
    if (waiting.probe) waiting.probe->cancel();
    waiting.probe.reset();
    waiting.action = std::move(action);
    waiting.seconds = seconds;
    if (!waiting.timer) waiting.timer = director().every(0.2, aCheckNetConnectedAgain);
}

// ---- Reconnecting

void Client::ReConnect() {
    if (clua_checkConnectting() || !status.bNeedReconnect) return;
    if (status.reconnectWaitTime > 0) {
        network_log("ReConnect but wait! %lld", (long long)status.reconnectWaitTime);
        --status.reconnectWaitTime;
        return;
    }
    SetStatus(status.netStatus == NET_RECONNECT ? NET_RECONNECT : NET_ACCOUNT);
    status.bShowConTip = false;
}

void LoginReconnect() {
    ConnectRemoteServer(g_client.status.gateIP, g_client.status.gatePort, [] {
        SendServer("C_G_HandleClientReconnectGate", g_client.getAccountId(), Packet().write(g_client.GetUID()));
    });
}

void G_C_HandleClientReconnectGateResp(int64_t result, Packet&) {
    if (result != ERROR_NONE) {
        network_log("重连失败， 需要重新登录");
        // The servers are there: only this login is over.
        LuaSetConnectSleepTime(0);
        return OnServerReturnErrorInGame(result);
    }
    g_client.status.netConnectTime = 0;
    g_client.SetStatus(NET_OK);
    CloseNetWorking();
    runReConnectCallBack();
    LuaSetConnectSleepTime(0);
}

void NetCacheLoop() {
    int64_t& since = g_client.status.netConnectTime;
    if (since == 0 || gameTime() - since <= 15) return;
    since = 0;
    if (!g_client.IsInGame()) return LoginOutOfTimeCallBack();
    // In the game attempts never end: the next one follows after a pause.
    LuaSetConnectSleepTime(15);
    g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
}

// ---- The app's moves between background and foreground

bool IsInBackground = false;
static std::optional<int64_t> leftAt;

void OnEnterBackground() {
    if (g_client.IsInGame()) GetBasicInfo().sendEnterBackgroundTime();
    scheduleAllReminders();
    pauseMusic();
    g_client.status.bShowConTip = false;
    leftAt = gameTime();
    IsInBackground = true;
}

void OnEnterForeground() {
    if (flag(settings().get("isMusicOn"), true)) resumeMusic();
    IsInBackground = false;
    const int64_t away = gameTime() - std::exchange(leftAt, {}).value_or(gameTime());
    if (g_client.IsInGame()) GetBasicInfo().sendEnterForegroundTime();
    if (auto rated = std::exchange(goStoreCallback, {}); rated && away >= 20) rated();
    if (g_client.IsInGame() && away > 7200)
        director().after(0.1, [] {
            ShowJustTip("主公，您已离开游戏太久，请重新登录！！", backToLoginScene);
        });
}
