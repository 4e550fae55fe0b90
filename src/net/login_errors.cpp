#include "net/login_errors.h"

#include "host/desktop.h"
#include "login/account_dialog.h"
#include "login/login_scene.h"
#include "net/channels.h"
#include "net/messages.h"
#include "net/notices.h"
#include "net/player.h"
#include "runtime/log.h"
#include "runtime/result_codes.h"
#include "ui/confirm.h"

void OnLoginError(int64_t code) {
    static const char* const STATES[] = {"NET_NONE",       "NET_ACCOUNT",   "NET_GATE", "NET_PLAYER",
                                         "NET_CHECK_DATA", "NET_RECONNECT", "NET_OK"};
    LoginState state = g_client.GetLoginStatus();
    bool connectionLost = code == ERROR_PHYSIC_NET_LOST || code == ERROR_PHYSIC_NET_NOT_CONNECT;
    network_log("%s %lld, %s", connectionLost ? "游戏中断线" : "服务器返回错误", (long long)code, STATES[state]);
    if (!g_client.IsInGame()) {
        g_client.SetStatus(NET_NONE);
        return backToLoading();
    }
    // A device that was logged out for good would only throw the other one out again.
    if (!g_client.status.bNeedReconnect) return g_client.DisconnectServer();
    if (connectionLost || state != NET_OK) g_client.DisconnectServer();
    g_client.SetStatus(connectionLost || state == NET_OK ? NET_RECONNECT : NET_ACCOUNT);
}

void OnServerReturnErrorInGame(int64_t code) {
    network_log("服务器返回错误 %lld", (long long)code);
    g_client.DisconnectServer();
    if (g_client.status.bNeedReconnect) g_client.SetStatus(NET_ACCOUNT);
}

void LoginOutOfTimeCallBack() {
    g_client.DisconnectServer();
    g_client.SetStatus(NET_NONE);
    backToLoading();
}

void backToLoading() {
    if (GET_CHANNEL_PACKAGE() == CHANNEL_ANDROID_AUDIT) login0103Init(ACCOUNT_LOGIN);
    else restoreLoginScreen();
}

// ---- What ends the game

static void endGame(const char* why) {
    g_client.status.bNeedReconnect = false;
    ShowJustTip(why, exitApp);
}

void G_C_HandleClientKickWeChatResp(int64_t, Packet&) { endGame("账号在别的设备上登录，请您检查账号是否安全。"); }

void P_C_InformNewServerVersion(int64_t, Packet& packet) {
    int64_t oldVersion = packet.readInt(), newVersion = packet.readInt();
    std::string notice = packet.readString();
    if (oldVersion != 0 && newVersion != 0)
        return endGame("主公，前方探子来报，发现有版本更新，需要重新登录游戏更新至最新版本，才能正常游戏");
    if (auto record = parseNotice(notice)) notifiedByServer(*record);
    else logwarn("a notice can't be read: %s", notice.c_str());
}
