#include "login/login.h"

#include "dialogs/waiting.h"
#include "host/device.h"
#include "host/digest.h"
#include "host/log.h"
#include "host/server_key.h"
#include "host/settings.h"
#include "host/updater.h"
#include "login/account_dialog.h"
#include "login/enter_game.h"
#include "login/login_errors.h"
#include "login/login_scene.h"
#include "login/server_values.h"
#include "login/verify_code.h"
#include "net/channels.h"
#include "net/connection.h"
#include "net/messages.h"
#include "net/unanswered.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "runtime/shown_id.h"
#include "runtime/slot.h"
#include "runtime/user_default.h"
#include "social/messages_mgr.h"
#include "social/wechat_friend_mgr.h"

bool Is_Bind_WeChat = false;

namespace {
struct Address {
    std::string host;
    int port = 0;
} accountServer;

// Returns the account server for registrations and for logins of the review build. The settings may name a separate
// one.
Address fixedAccountServer() {
    const Value& host = settings().get("AccountHost");
    return host.is_string() ? Address{text(host), int(integer(settings().get("AccountPort"), 42000))} : accountServer;
}

// A random text that a friend's server sends on each connection. The login must contain it, so a recorded login can't
// be used again.
std::string challenge;
Slot<> challenged;

void connectToAccounts(const Address& address, std::function<void()> connected) {
    ConnectRemoteServer(address.host, address.port, [connected = std::move(connected)] {
        if (!isServerKey(idIsShownTo())) return connected();
        challenged.fillOnce(connected);
        SendServer("C_A_HandleClientChallenge", 0, Packet());
    });
}

// Returns the device id for the login. For a friend's server the id is encrypted with the server's public key, so only
// that server can read it. The encrypted id is different each time.
std::string closedId(int type, int64_t bindAnswer) {
    const LoginStatus& status = g_client.status;
    if (!isServerKey(idIsShownTo())) return status.deviceUUIDNew;
    const std::string agent = type == LOGIN_TYPE_GUEST ? "" : status.deviceAgentUUID;
    return sealFor(idIsShownTo(), Value{challenge, status.deviceUUIDNew, type, agent, bindAnswer}.dump());
}

// Starts a packet with the values that login and registration have in common.
Packet accountRequest(int type, const std::string& id) {
    return Packet().write(type, gameTime(), SERVER_VERSION, 0, id, verifyCode(id));
}

OsType osType() { return device().ios ? OSTYPE_IOS : OSTYPE_ANDRIOD; }
}  // namespace

void SetAccountAddr(const std::string& host, int port) { accountServer = {host, port}; }

void loadLoginQuestion() {
    NET_REGIST("C_A_HandleClientChallenge");
    NET_REGIST("A_C_ClientChallengeResp", [](int64_t, Packet& packet) {
        challenge = packet.readString();
        challenged();
    });
}

void startLogin(LoginType type, const std::string& agentId, const std::string& password) {
    keepUpdate();
    g_client.SetLoginType(type);
    g_client.SetAgentUID(agentId);
    g_client.SetAgentPassword(password);
    // Connects without a pause, because the player has asked for this login.
    LuaSetConnectSleepTime(0);
    SetLoadingDetail(1);
    g_client.SetStatus(NET_ACCOUNT);
}

// ---- Account server

void LoginAccount() {
    g_client.DisconnectServer();
    bool review = device().package == packageOf(CHANNEL_ANDROID_AUDIT);
    connectToAccounts(review ? fixedAccountServer() : accountServer,
                      [] { SendAccountLoginRequest(g_client.GetLoginType()); });
}

void WeChatLoginAccount(int64_t bindAnswer) {
    auto send = [bindAnswer] { SendAccountLoginRequest(g_client.GetLoginType(), bindAnswer); };
    if (clua_checkConnectted()) send();
    else connectToAccounts(accountServer, send);
}

void SendAccountLoginRequest(int type, int64_t bindAnswer) {
    if (type != LOGIN_TYPE_GUEST && g_client.status.deviceAgentUUID.empty()) {
        logerror("a login without an agent id becomes a guest's");
        type = LOGIN_TYPE_GUEST;
        g_client.SetLoginType(type);
    }
    if (!g_client.IsInGame()) SetLoadingDetail(2);
    // Restarts the login's time limit, because the player may have taken long to answer whether to move the guest
    // record to the account.
    if (bindAnswer != 0 && clua_checkConnectted()) g_client.status.netConnectTime = gameTime();
    bool guest = type == LOGIN_TYPE_GUEST;
    const std::string id = closedId(type, bindAnswer);
    proveMessagesWith(isServerKey(idIsShownTo()) ? id + g_client.status.deviceUUIDNew : "");
    Packet packet = accountRequest(type, id);
    packet.write(guest ? "" : g_client.status.deviceAgentUUID, guest ? "" : g_client.status.deviceAgentPassword,
                 bindAnswer, osType(), getIDFAstr(), GetCurrServerInfo().uuid, GET_CHANNEL_PACKAGE());
    SendServer("C_A_HandleClientLoginRequest", 0, packet);
}

// Called after a guest's record was moved to an account. Also moves what this device remembers of the player for the
// server list: level, portrait and player id.
static void moveServerRecords() {
    // These values are stored under the device's own id for a guest, and under the account's id from now on.
    const std::string from = GetDeviceID3WithFile(), to = GetDeviceID2WithFile();
    if (from == to) return;
    for (auto& server : ServerInfor)
        for (const char* what : {"RoleLV", "faceImage", "PlayerId"}) {
            const int64_t value = serverRecord(from, server.uuid, what);
            if (value <= 0) continue;
            setServerRecord(to, server.uuid, what, value);
            setServerRecord(from, server.uuid, what, 0);
        }
    settings().flush();
}

static void accountRefused(int64_t result) {
    g_client.DisconnectServer();
    Is_Bind_WeChat = false;
    if (g_client.GetLoginType() == LOGIN_TYPE_ACCPASS && !g_client.IsInGame()) {
        g_client.SetStatus(NET_NONE);
        restoreLoginScreen();
        Login0103_LoginFailed(result);
        return;
    }
    LuaSetConnectSleepTime(RETRY_SECONDS);
    g_client.ErrorCallBack(result);
}

void A_C_ClientLoginResp(int64_t, Packet& packet) {
    int64_t result = packet.readInt();
    LoginStatus answered = g_client.status;
    answered.uid = packet.readInt();
    answered.accountId = packet.readInt();
    answered.playerId = packet.readInt();
    answered.NewFlag = packet.readInt();
    packet.readInt();
    if (result == ERROR_LOGIN_VERIFY_3RD_BIND) {
        // The login has no time limit while the player is asked whether to move the guest record to the account.
        g_client.status.netConnectTime = 0;
        LuaSetConnectSleepTime(0);
        return showWeChatTips();
    }
    if (result != ERROR_NONE) return accountRefused(result);

    answered.gateId = packet.readInt();
    answered.gateCount = packet.readCount(3);
    for (int64_t n = answered.gateCount; n > 0; --n) {
        int64_t id = packet.readInt();
        std::string host = packet.readString();
        answered.gateInfo[id] = {host, int(packet.readInt())};
    }
    auto gate = answered.gateInfo.find(answered.gateId);
    if (gate == answered.gateInfo.end()) throw PacketFault("the gate to use is not listed");
    answered.gateIP = gate->second.gateIp;
    answered.gatePort = gate->second.gatePort;
    const int64_t serverTime = packet.readInt();
    if (serverTime < 0 || serverTime > UINT32_MAX) throw PacketFault("the server's time is none");

    g_client.status = answered;
    g_client.DisconnectServer();
    setServerTime(serverTime);
    CheckCurrentTimeAndServerTime(serverTime);
    if (Is_Bind_WeChat) moveServerRecords();
    if (answered.loginType == LOGIN_TYPE_ACCPASS) Login0103_LoginSuccess();
    LuaSetConnectSleepTime(0);
    g_client.SetStatus(NET_GATE);
}

// ---- Registration

static void SendAccountRegister(const std::string& account, const std::string& password) {
    Packet packet = accountRequest(LOGIN_TYPE_ACCPASS, closedId(LOGIN_TYPE_ACCPASS, 0));
    packet.write(getUUIDString(account), account, password, 0, osType(), getIDFAstr());
    SendServer("C_A_HandleClientRegisterRequest", 0, packet);
}

static Slot<int64_t> registerResult;

void AccountRegister(const std::string& account, const std::string& password) {
    RegisterAccount(account, password, [](int64_t result) {
        if (result == ERROR_NONE) Login0103_RegisterSuccess();
        else Login0103_RegisterFailed(result);
    });
}

void RegisterAccount(const std::string& account, const std::string& password, std::function<void(int64_t)> done) {
    registerResult.fillOnce(std::move(done));
    g_client.DisconnectServer();
    LuaSetConnectSleepTime(0);  // connects without a pause, because the player has asked for the registration
    connectToAccounts(fixedAccountServer(), [account, password] { SendAccountRegister(account, password); });
}

void A_C_ClientRegisterResp(int64_t, Packet& packet) {
    int64_t result = packet.readInt();
    g_client.status.netConnectTime = 0;
    if (result != ERROR_NONE) network_log("register refused: %lld %s", (long long)result, packet.readString().c_str());
    // Closes the connection after the registration. The login opens a new one when the player is ready.
    g_client.DisconnectServer();
    registerResult(result);
}

// ---- Gate server

static void SendGateLoginRequest() {
    SendServer("C_G_HandleClientLoginGate", g_client.getAccountId(),
               Packet().write(g_client.GetUID(), g_client.GetPlayerId()));
}

void LoginGate() { ConnectRemoteServer(g_client.status.gateIP, g_client.status.gatePort, SendGateLoginRequest); }

void G_C_LoginGateResp(int64_t, Packet& packet) {
    int64_t result = packet.readInt();
    if (result == ERROR_NONE) {
        LuaSetConnectSleepTime(0);
        return g_client.SetStatus(NET_PLAYER);
    }
    LuaSetConnectSleepTime(RETRY_SECONDS);
    g_client.DisconnectServer();
    g_client.SetStatus(NET_NONE);
    g_client.ErrorCallBack(result);
}

// ---- World server

void LoginPlayer() {
    auto profile = g_client.getThirdPartyAuthorizationInfo();
    sendWorld("C_W_HandleClientLoginPlayer",
              Packet().write(g_client.GetUID(), g_client.GetPlayerId(), GET_CHANNEL_PACKAGE(), profile.nickname,
                             profile.headimgurl, profile.md5, profile.sex));
}

void W_C_PlayerLoginResp(int64_t, Packet& packet) {
    int64_t result = packet.readInt();
    if (result != ERROR_NONE) {
        if (result == -5) g_client.status.reconnectWaitTime = 15;
        // Sets the pause before the next attempt to log in begins.
        LuaSetConnectSleepTime(RETRY_SECONDS);
        return OnServerReturnErrorInGame(result);
    }
    g_client.status.playerId = packet.readInt();
    SetLastLoginConfigPlayerID(g_client.GetPlayerId());
    unanswered.lastAnswer = 0;  // a server that was restarted counts its answers from 1 again
    g_client.SetStatus(NET_CHECK_DATA);
    ReConnectToCheckViewCallBack();
    LuaSetConnectSleepTime(0);
}

// ---- The player's data

static void SynchronizeServerData() {
    if (!g_client.IsInGame()) SetLoadingDetail(3);
    g_client.status.netConnectTime = gameTime();
    sendWorld("C_P_RequestPlayerData", Packet().write(g_client.GetPlayerId()));
}

void LoginCheckPacket() {
    weChatFriendMgr::current().onLoaded();
    SynchronizeServerData();
}

void P_C_RequestPlayerDataResp(int64_t, Packet& packet) {
    ServerValues values;
    for (int64_t* number :
         {&values.G_BuyFundPeopleNum, &values.G_GetFirstGiftPeopleNum, &values.G_SignIndex, &values.G_OpenRank,
          &values.G_PayType, &values.G_AppStoreVersion, &values.G_Activity_Fest, &values.G_Activity_Carnival})
        *number = packet.readInt();
    values.G_ExtData = packet.readTable();
    serverValues = values;
    g_client.SetStatus(NET_OK);
    LuaSetConnectSleepTime(0);
    if (!g_client.IsInGame()) SetLoadingDetail(4);
    GetMessageMgr().getRecentMsgs();
    repeatRequests();
    EnterGameScene();
}
