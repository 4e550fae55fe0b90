#include "net/connection.h"

#include "engine/director.h"
#include "engine/fault.h"
#include "host/http.h"
#include "host/log.h"
#include "host/server_key.h"
#include "host/transport.h"
#include "net/messages.h"
#include "net/network_wait.h"
#include "net/player.h"
#include "net/unanswered.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"

// ---- Connecting to a server

namespace {
struct ServerLink {
    std::shared_ptr<Connection> connection;
    std::shared_ptr<void> attempt;   // the running attempt to connect
    std::optional<TimerId> waiting;  // the timer of a delayed attempt
    double delay = 0;
    Proofs proofs;  // of the latest login's messages
} server;

std::function<void()> g_onConnect;

// Passes on a message from the server. The player's data needs a proof: with false data, a server in between could make
// the player sell the wrong things. All other messages only accept or refuse a login, so false ones do no more harm
// than a broken connection.
void receive(const Value& message) {
    const std::string& name = messageName(integer(at(at(message, 2), 1)));
    const bool ofLogin = name.starts_with("A_C_") || name.starts_with("G_C_") || name.starts_with("W_C_");
    if (ofLogin || server.proofs.accept(message)) return Lua_dispatch_message(message);
    logwarn("a message doesn't come from the server that the game has logged in to");
}

void OnClientDisconnected() {
    // After a failed login step, the next attempt waits for some seconds, because it would probably fail again. Only a
    // running game reconnects at once.
    if (g_client.GetLoginStatus() != NET_OK) LuaSetConnectSleepTime(RETRY_SECONDS);
    g_client.OnDisconnect();
    g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
}

void OnClientConnected(bool success) {
    // After a failure `g_onConnect` is kept, so the next successful connection still calls it.
    if (!success) return OnClientDisconnected();
    g_client.OnConnect();
    if (auto connected = std::exchange(g_onConnect, nullptr)) connected();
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
                unanswered.clear();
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

void proveMessagesWith(const std::string& secret) { server.proofs = Proofs(Proofs::GAME, secret); }

void cClientSend(Service service, int64_t target, const Value& values) {
    if (!server.connection) return;
    Value message{service, 0, target, values};
    server.proofs.sign(message);
    server.connection->send(message);
}

void ConnectRemoteServer(const std::string& host, int port, std::function<void()> connected) {
    g_client.StartConnect();
    g_onConnect = std::move(connected);
    // The time limit of 15 seconds for a login attempt begins when the attempt really starts.
    g_client.status.netConnectTime = gameTime() + int64_t(server.delay);
    ConnectServer(host, port);
}

// ---- Functions for screens that need the server

bool isCheckNetAgainAndNetConnected = false;

bool CheckNetConnected(bool show) {
    if (show) g_client.status.bShowConTip = true;
    if (clua_checkConnectted()) return true;
    if (show && g_client.status.bNeedReconnect) {
        network_log("no connection, reconnecting");
        ShowReloginTip();
        g_client.ReConnect();
    }
    return false;
}

void repeatRequests() {
    if (!g_client.IsInGame()) return;
    for (auto* repeat : repeatedRequests) repeat();
}

namespace {
constexpr double CHECK_SECONDS = 0.2;

struct Waiting {
    Replay action;
    double funcDuringTime = 0;
    std::optional<TimerId> scheduleFunc;
    std::shared_ptr<HttpCall> probe;  // the running request that finds out whether the network works
} waiting;

void stopWaiting() {
    if (waiting.scheduleFunc) director().cancel(*waiting.scheduleFunc);
    if (waiting.probe) waiting.probe->cancel();
    waiting = {};
}

// Finds out whether the network or only the game server is missing. Sends requests to the version service, one at a
// time, until one is answered.
void CheckConnectCURL() {
    if (waiting.probe || !waiting.action.withoutServer) return;
    waiting.probe = httpSend({.url = versionService, .trusted = true}, [](const HttpAnswer& answer) {
        waiting.probe.reset();
        if (answer.status != 0) std::exchange(waiting.action.withoutServer, nullptr)();
    });
}

void aCheckNetConnectedAgain() {
    waiting.funcDuringTime -= CHECK_SECONDS;
    if (waiting.funcDuringTime <= 1e-9) stopWaiting();
    if (!CheckNetConnected()) return CheckConnectCURL();
    auto call = waiting.action.connected;
    stopWaiting();
    CloseReloginTip();
    isCheckNetAgainAndNetConnected = true;
    if (call) trapped(call);
    isCheckNetAgainAndNetConnected = false;
}
}  // namespace

void replayWhenConnected(double seconds, Replay action) {
    if (auto probe = std::exchange(waiting.probe, nullptr)) probe->cancel();
    waiting.action = std::move(action);
    waiting.funcDuringTime = seconds;
    if (!waiting.scheduleFunc) waiting.scheduleFunc = director().every(CHECK_SECONDS, aCheckNetConnectedAgain);
}

// ---- Reconnecting after the connection was lost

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
