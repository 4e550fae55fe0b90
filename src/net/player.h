// The client object: the state of the login, and the player object with one unit for each part of the player's data.
#pragma once

#include "net/unit.h"
#include "runtime/slot.h"

enum LoginType { LOGIN_TYPE_NONE, LOGIN_TYPE_GUEST, LOGIN_TYPE_WECHAT, LOGIN_TYPE_ACCPASS, LOGIN_TYPE_OSTREL };
enum OsType { OSTYPE_IOS = 1, OSTYPE_ANDRIOD = 2 };

enum LoginState {
    NET_NONE = 0,        // the client isn't logging in, or the login has failed
    NET_ACCOUNT = 1,     // logging in at the account server
    NET_GATE = 2,        // logging in at the gate server
    NET_PLAYER = 3,      // logging in at the world server
    NET_CHECK_DATA = 4,  // waiting for the player's data
    NET_RECONNECT = 5,   // reconnecting at the gate server
    NET_OK = 6,          // logged in
};

// The state of one login, which lasts until the player returns to the login screen.
struct LoginStatus {
    int64_t NewFlag = 0, accountId = 0, playerId = 0, uid = 0;
    int loginType = LOGIN_TYPE_GUEST;
    std::string deviceAgentUUID;      // the account's id at the service that manages it
    std::string deviceAgentPassword;  // the password, which is never stored
    std::string deviceUUIDNew;
    enum { NOT_CONNECTED, CONNECTING, CONNECTED } bNetConnect = NOT_CONNECTED;
    LoginState netStatus = NET_NONE;
    bool bInGame = false;
    bool bShowConTip = false;       // true if the player needs the connection, so the reconnection overlay is shown
    bool bNeedReconnect = true;     // false after a login on another device or a new server version, which end the game
    int64_t netConnectTime = 0;     // when this login attempt began; 0 if there is none
    int64_t reconnectWaitTime = 0;  // how many of the next reconnection requests are ignored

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
    PlayerAbstract();  // creates all units of the player's data
    // Returns the unit of a system. If there is none, logs that and returns null.
    NetAbstract* GetSystem(int64_t system) const;
    // Returns the unit with a name such as "mBasicInfo"; null if there is none.
    NetAbstract* unitNamed(const std::string& name) const;
    // Sends an operation to the server. The packet holds the system, the operation, the number of arguments, and the
    // arguments.
    void sendWorldDirect(const Packet& stream) const;
    // ResetData asks the server for all of the player's data. ResetDataEnd confirms that the data has arrived.
    void ResetData(int64_t reason) const;
    void ResetDataEnd() const;

private:
    std::map<int64_t, std::unique_ptr<NetAbstract>> units;
};

// The code in `login/` sets these two functions at startup. The first runs the login step that belongs to a new login
// state, and the second handles a failed login.
inline std::function<void(LoginState state)> takeLoginStep = [](LoginState) {};
inline std::function<void(int64_t code)> loginFailed = [](int64_t) {};

class Client {
public:
    LoginStatus status;
    std::unique_ptr<PlayerAbstract> player;
    std::set<std::string> dirtyFlag;  // the names of units with unsaved changes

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

    // Sets the login state and runs its step.
    void SetStatus(LoginState state);
    void StartConnect() { status.bNetConnect = LoginStatus::CONNECTING; }
    void OnConnect() { status.bNetConnect = LoginStatus::CONNECTED; }
    void OnDisconnect() { status.bNetConnect = LoginStatus::NOT_CONNECTED; }
    // Closes the connection.
    void DisconnectServer();
    // Reconnects to the server. Screens call this when they need the connection.
    void ReConnect();
    // Called for every failure of a login or connection.
    void ErrorCallBack(int64_t code) { loginFailed(code); }

    // Sets the nickname and portrait of an account at an outside service.
    void SetThirdPartyAuthorizationInfo(const std::string& nickname, std::string headimgurl, int64_t sex);
    struct Profile {
        std::string nickname, headimgurl, md5;
        int64_t sex = 0;
    };
    Profile getThirdPartyAuthorizationInfo() const;
};

extern Client g_client;

// Resets the login state and creates a new player object.
Client& NewPlayer();
void CreatePlayerData();
// Returns true if there is a player object. Otherwise logs the message's name and returns false.
bool hasPlayer(const char* message);
inline Slot<> dataWasReset;  // called when the server has replaced all of the player's data

// Sends a message to the world server, which also keeps the players' data.
void sendWorld(const std::string& name, const Packet& packet);

// Returns the id of the player who last logged in on this device; 0 if there is none.
int64_t GetLastLoginConfigPlayerID();
void SetLastLoginConfigPlayerID(int64_t playerId);

// Called once at startup. From then on, this device's errors are sent to the server every ten seconds.
void loadPlayer();
