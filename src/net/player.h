// The client object: the state of the login and the player object with one unit for each part of the player's data.
#pragma once

#include "net/unit.h"
#include "runtime/slot.h"

enum LoginType { LOGIN_TYPE_NONE, LOGIN_TYPE_GUEST, LOGIN_TYPE_WECHAT, LOGIN_TYPE_ACCPASS, LOGIN_TYPE_OSTREL };
enum OsType { OSTYPE_IOS = 1, OSTYPE_ANDRIOD = 2 };

enum LoginState {
    NET_NONE = 0,        // idle or failed
    NET_ACCOUNT = 1,     // at the account server
    NET_GATE = 2,        // at the gate
    NET_PLAYER = 3,      // at the world server
    NET_CHECK_DATA = 4,  // waits for the player's data
    NET_RECONNECT = 5,   // resumes at the gate
    NET_OK = 6,          // logged in
};

// One login, from the login screen to the next return there.
struct LoginStatus {
    int64_t NewFlag = 0, accountId = 0, playerId = 0, uid = 0;
    int loginType = LOGIN_TYPE_GUEST;
    std::string deviceAgentUUID;      // the account's id at its provider
    std::string deviceAgentPassword;  // in memory only
    std::string deviceUUIDNew;
    enum { NOT_CONNECTED, CONNECTING, CONNECTED } bNetConnect = NOT_CONNECTED;
    LoginState netStatus = NET_NONE;
    bool bInGame = false;
    bool bShowConTip = false;       // a check asked for the relogin overlay
    bool bNeedReconnect = true;     // until a kick or a new version ends the game
    int64_t netConnectTime = 0;     // when this login attempt began, 0 for none
    int64_t reconnectWaitTime = 0;  // reconnect requests still to skip

    struct Gate {
        std::string gateIp;
        int gatePort = 0;
    };
    std::map<int64_t, Gate> gateInfo;
    int64_t gateCount = 0, gateId = 0;
    std::string gateIP;
    int gatePort = 0;

    struct {
        std::string nickname, headimgurl;
        int64_t sex = 0;
    } ThirdPartyAuthorization;
};

class PlayerAbstract {
public:
    PlayerAbstract();  // with a new unit of each kind
    // Null, with a log line, for a system without a unit.
    NetAbstract* GetSystem(int64_t system) const;
    // The unit by its name, such as "mBasicInfo"; null for an unknown one.
    NetAbstract* unitNamed(const std::string& name) const;
    // Sends one operation of a unit: system, operation, number of arguments, arguments.
    void sendWorldDirect(const Packet& stream) const;
    // Asks for all data anew, and tells that it has come.
    void ResetData(int64_t reason) const;
    void ResetDataEnd() const;

private:
    std::map<int64_t, std::unique_ptr<NetAbstract>> units;
};

// What `login/` does in a new state, and where a failure leads. It fills them in at the start.
inline std::function<void(LoginState state)> takeLoginStep = [](LoginState) {};
inline std::function<void(int64_t code)> loginFailed = [](int64_t) {};

class Client {
public:
    LoginStatus status;
    std::unique_ptr<PlayerAbstract> player;
    std::set<std::string> dirtyFlag;  // names of units that have changed

    int64_t GetUID() const { return status.uid; }
    int64_t getAccountId() const { return status.accountId; }
    int64_t GetPlayerId() const { return status.playerId; }
    int GetLoginType() const { return status.loginType; }
    LoginState GetLoginStatus() const { return status.netStatus; }
    bool IsInGame() const { return status.bInGame; }

    void SetLoginType(int type);
    void SetAgentUID(const std::string& id) { status.deviceAgentUUID = id; }
    void SetAgentPassword(const std::string& password) { status.deviceAgentPassword = password; }
    void GoToGame();

    // Enters a login state and runs its step.
    void SetStatus(LoginState state);
    void StartConnect() { status.bNetConnect = LoginStatus::CONNECTING; }
    void OnConnect() { status.bNetConnect = LoginStatus::CONNECTED; }
    void OnDisconnect() { status.bNetConnect = LoginStatus::NOT_CONNECTED; }
    // Ends the connection.
    void DisconnectServer();
    // One request to reconnect, as screens make it.
    void ReConnect();
    // Every failure of a login or connection ends here.
    void ErrorCallBack(int64_t code) { loginFailed(code); }

    // The profile of an account from outside.
    void SetThirdPartyAuthorizationInfo(const std::string& nickname, std::string headimgurl, int64_t sex);
    struct Profile {
        std::string nickname, headimgurl, md5;
        int64_t sex = 0;
    };
    Profile getThirdPartyAuthorizationInfo() const;
};

extern Client g_client;

// Renews the client object: a new login status, and a player object whose units hold their initial records.
Client& NewPlayer();
void CreatePlayerData();
// False, with a log line that names the message, before there is a player object.
bool hasPlayer(const char* message);
inline Slot<> dataWasReset;  // the server has replaced all data

// Sends a message to the world or player server.
void sendWorld(const std::string& name, const Packet& packet);

// The player of the last successful login on this device, 0 for none.
int64_t GetLastLoginConfigPlayerID();
void SetLastLoginConfigPlayerID(int64_t playerId);

// Sends what went wrong on this device to the server every ten seconds. Called once at start-up.
void loadPlayer();
