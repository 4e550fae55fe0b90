/*
 * Turns a failed login or connection into log lines and a way to continue, and ends the game when
 * the server demands it. OnLoginError sorts the error by its code. Then logFailure picks the text
 * for the current login state, and recover changes that state, so logging has to come first.
 * Before the game the player returns to the login screen with a message; in the game the
 * connection is closed and another login is prepared. Messages that end the game clear
 * bNeedReconnect, which rules out that further login.
 */
#include "login/login_errors.h"

#include "host/desktop.h"
#include "host/log.h"
#include "login/account_dialog.h"
#include "login/login_scene.h"
#include "net/channels.h"
#include "net/messages.h"
#include "net/player.h"
#include "net/replies.h"
#include "runtime/result_codes.h"
#include "runtime/texts.h"
#include "social/notices.h"
#include "ui/confirm.h"

// ---- Log lines for failed logins and connections

namespace {
// The values index the rows of BEFORE_THE_GAME and IN_GAME, so both tables must keep this order.
enum Route { SERVER_REFUSED, NOT_CONNECTED, DISCONNECTED };

// Indexed by the login state, like `byState`, so the order must match the values of LoginState.
constexpr const char* STATES[] = {"NET_NONE",       "NET_ACCOUNT",   "NET_GATE", "NET_PLAYER",
                                  "NET_CHECK_DATA", "NET_RECONNECT", "NET_OK"};

// The log line for each login state. "!" marks states in which this failure should never happen. "%" is replaced by the
// state's name, and "#" by the error code.
struct Lines {
    const char* byState[7];
    const char* then;  // a second line for the log; "" for none
};

constexpr const char *LOGIN_REFUSED = "!OnServerReturnError--> 已经登录到游戏，为什么会有%",
                     *LOGIN_NOT_CONNECTED = "!OnSocketConnectError--> 已经登录到游戏，为什么会有%",
                     *LOGIN_DISCONNECTED = "!已经登录到游戏，为什么会有%";
constexpr const char *REFUSED_TOO_LATE = "!OnServerReturnError--> 不应该出现在这种情况, %",
                     *NOT_CONNECTED_TOO_LATE = "!OnSocketConnectError--> 不应该出现在这种情况, %",
                     *DISCONNECTED_TOO_LATE = "!已经在游戏中了, OnSocketDisconnectError %";
constexpr const char *LOST_AGAIN = "游戏中断线，再次进行重连 >_> ", *LOST = "游戏中断线，正在进行重连 ^_^ ";

constexpr Lines BEFORE_THE_GAME[] = {
    {{"!OnServerReturnError--> 还没有登录到游戏，为什么会有NET_NONE", "账号服务器返回错误，重新登录：#",
      "网关服务器返回错误，重新登录：#", "角色服务器返回错误，重新登录：#", "同步数据返回错误，重新登录：#",
      REFUSED_TOO_LATE, REFUSED_TOO_LATE},
     "游戏服务器返回错误，重新登录 ^_^"},
    {{"!OnSocketConnectError--> 还没有登录到游戏，为什么会有NET_NONE",
      "OnSocketConnectError--> 连接账号服务器失败，重新登录", "OnSocketConnectError--> 连接网关服务器失败，重新登录",
      "!OnSocketConnectError--> 不用连接角色服务器的，重新登录",
      "!OnSocketConnectError--> 同步数据不用连接服务器的，重新登录", NOT_CONNECTED_TOO_LATE, NOT_CONNECTED_TOO_LATE},
     "主动连接失败，重新登录 ^_^"},
    {{"!还没有登录到游戏，为什么会用NET_NONE", "登录账号服务器失败，重新登录", "登录网关服务器失败，重新登录",
      "登录角色服务器失败，重新登录", "同步账号数据失败，重新登录", DISCONNECTED_TOO_LATE, DISCONNECTED_TOO_LATE},
     ""},
};
constexpr Lines IN_GAME[] = {
    {{LOGIN_REFUSED, LOGIN_REFUSED, LOGIN_REFUSED, LOGIN_REFUSED, LOGIN_REFUSED, "重连返回错误，再次进行重连 >_< ",
      "!OnServerReturnError--> 首次重连"},
     "游戏服务器返回错误，重新连接 ^_^"},
    {{LOGIN_NOT_CONNECTED, LOGIN_NOT_CONNECTED, LOGIN_NOT_CONNECTED, LOGIN_NOT_CONNECTED, LOGIN_NOT_CONNECTED,
      LOST_AGAIN, LOST},
     "主动连接失败，重新连接 ^_^"},
    {{LOGIN_DISCONNECTED, LOGIN_DISCONNECTED, LOGIN_DISCONNECTED, LOGIN_DISCONNECTED, LOGIN_DISCONNECTED, LOST_AGAIN,
      LOST},
     "被动断开，重新连接 ^_^"},
};

// For example, code 7 from a server before the game in state NET_GATE gives the line that ends in
// "：7", and then the row's second line. In the game, the same state gives an error line that ends
// in "NET_GATE".
void logFailure(Route route, int64_t code) {
    LoginState state = g_client.GetLoginStatus();
    const Lines& lines = (g_client.IsInGame() ? IN_GAME : BEFORE_THE_GAME)[route];
    std::string line = lines.byState[state];
    bool never = line[0] == '!';
    if (never) line.erase(0, 1);
    if (line.ends_with('%')) line.replace(line.size() - 1, 1, STATES[state]);
    if (line.ends_with('#')) line.replace(line.size() - 1, 1, std::to_string(code));
    if (never) logerror("%s", line.c_str());
    else network_log("%s", line.c_str());
    bool firstReconnect = route == SERVER_REFUSED && g_client.IsInGame() && state == NET_OK;
    if (*lines.then && !firstReconnect) network_log("%s", lines.then);
}
}  // namespace

// ---- How the client continues after a failed login or connection

namespace {
constexpr const char* NO_CONTACT = "无法连接服务器，请稍后再试";

// `inGame` is the state to continue from if the player is in the game. `why` is shown only to a
// player who isn't.
void recover(LoginState inGame, const std::string& why) {
    if (!g_client.IsInGame()) {
        g_client.SetStatus(NET_NONE);
        backToLoading();
        return tellPlayer(why);
    }
    g_client.DisconnectServer();
    // Doesn't log in again after another device has logged the player out. Otherwise the two devices would log each
    // other out again and again.
    if (g_client.status.bNeedReconnect) g_client.SetStatus(inGame);
}

void OnSocketDisconnectError() {
    logFailure(DISCONNECTED, ERROR_PHYSIC_NET_LOST);
    recover(NET_RECONNECT, NO_CONTACT);
}

void OnSocketConnectError() {
    logFailure(NOT_CONNECTED, ERROR_PHYSIC_NET_NOT_CONNECT);
    recover(NET_RECONNECT, NO_CONTACT);
}

// A refusal in state NET_OK leads to a reconnect. In another state, such as NET_RECONNECT, the
// login starts over at NET_ACCOUNT.
void OnServerReturnError(int64_t code) {
    logFailure(SERVER_REFUSED, code);
    recover(g_client.GetLoginStatus() == NET_OK ? NET_RECONNECT : NET_ACCOUNT, loginErrorText(code));
}
}  // namespace

void OnLoginError(int64_t code) {
    if (code == ERROR_PHYSIC_NET_LOST) OnSocketDisconnectError();
    else if (code == ERROR_PHYSIC_NET_NOT_CONNECT) OnSocketConnectError();
    else OnServerReturnError(code);
}

void OnServerReturnErrorInGame(int64_t code) {
    network_log("服务器返回错误 %lld", (long long)code);
    g_client.DisconnectServer();
    if (g_client.status.bNeedReconnect) g_client.SetStatus(NET_ACCOUNT);
}

// Unlike recover, goes back to the login screen without asking whether the player is in the game.
void LoginOutOfTimeCallBack() {
    g_client.DisconnectServer();
    g_client.SetStatus(NET_NONE);
    backToLoading();
    tellPlayer(NO_CONTACT);
}

std::string loginErrorText(int64_t code) {
    const std::string known = LoginErrorInforTable(code);
    return known.empty() ? "错误代码:" + std::to_string(code) : known;
}

// The login screen has no WeChat or guest button on the audit channel, so the account dialog is
// opened again there.
void backToLoading() {
    if (GET_CHANNEL_PACKAGE() == CHANNEL_ANDROID_AUDIT) login0103Init(ACCOUNT_LOGIN);
    else restoreLoginScreen();
}

// ---- Messages of the server that end the game

static const char* ending = "";

// The static reference outlives the call. A repeated call therefore leaves a notice alone that is
// still on screen, and opens a new one if it has gone.
void showWhyTheGameEnds() {
    static Ref<Layout> notice;
    if (exitWanted || (notice && notice->onScreen())) return;
    // The notice that ends the game gets touches before the waiting overlays. They wait for an answer of the server
    // that will never come.
    ShowJustTip(ending, ExitApp, -130);
    notice = EnterTip;
}

// Clears the flag first, so that a lost connection doesn't start a new login behind the notice.
// Only the pointer is kept, so `why` must live on, as a literal does.
static void endGame(const char* why) {
    g_client.status.bNeedReconnect = false;
    ending = why;
    showWhyTheGameEnds();
}

void G_C_HandleClientKickWeChatResp(int64_t, Packet&) { endGame("账号在别的设备上登录，请您检查账号是否安全。"); }

// The fields must be read in this order. Two versions other than 0 end the game; if either is 0,
// the text is handled as a notice.
void P_C_InformNewServerVersion(int64_t, Packet& packet) {
    int64_t oldVersion = packet.readInt(), newVersion = packet.readInt();
    std::string notice = packet.readString();
    if (oldVersion != 0 && newVersion != 0)
        return endGame("主公，前方探子来报，发现有版本更新，需要重新登录游戏更新至最新版本，才能正常游戏");
    if (auto record = parseNotice(notice)) notifiedByServer(*record);
    else logwarn("a notice can't be read: %s", notice.c_str());
}
