#include "net/player.h"

#include "engine/director.h"
#include "engine/fault.h"
#include "host/digest.h"
#include "host/flush_errors.h"
#include "net/connection.h"
#include "net/local_db.h"
#include "net/messages.h"
#include "net/packet_cache.h"
#include "net/unanswered.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/game_clock.h"
#include "runtime/result_codes.h"
#include "runtime/user_default.h"

Client g_client;

// ---- The player object and its units

namespace {
struct System {
    const char* name;
    UnitMaker make;
};
std::map<int64_t, System>& SystemMap() {
    static std::map<int64_t, System> table;
    return table;
}
}  // namespace

void RegistSystem(const UnitName& name, UnitMaker make) {
    if (SystemMap().contains(name.system))
        logwarn("PlayerAbstract:register SysType:%d string:%s conflict", name.system, name.object);
    SystemMap()[name.system] = {name.object, std::move(make)};
}

NetAbstract& currentUnit(const UnitName& name) {
    NetAbstract* unit = g_client.player ? g_client.player->GetSystem(name.system) : nullptr;
    if (!unit) throw std::logic_error(std::string(name.object) + ": there is no such unit yet");
    return *unit;
}

PlayerAbstract::PlayerAbstract() {
    for (auto& [system, entry] : SystemMap()) units[system] = entry.make();
}

NetAbstract* PlayerAbstract::GetSystem(int64_t system) const {
    auto found = units.find(system);
    if (found != units.end()) return found->second.get();
    logerror("Get System By Code:%lld is not exist", (long long)system);
    return nullptr;
}

NetAbstract* PlayerAbstract::unitNamed(const std::string& name) const {
    for (auto& [system, unit] : units)
        if (unit->ObjString == name) return unit.get();
    return nullptr;
}

void PlayerAbstract::sendWorldDirect(const Packet& stream) const {
    unanswered.sent(integer(at(stream.list(), 1)), integer(at(stream.list(), 2)));
    // `false` means that the operation has no packet number.
    sendWorld("C_P_HandlePlayerInfoEventRequest", Packet().write(g_client.GetPlayerId(), false, stream.list()));
}

void PlayerAbstract::ResetData(int64_t reason) const {
    sendWorld("C_P_ResetPlayerData", Packet().write(g_client.GetPlayerId(), reason));
}

void PlayerAbstract::ResetDataEnd() const {
    sendWorld("C_P_ResetPlayerDataEnd", Packet().write(g_client.GetPlayerId()));
    dataWasReset();
}

// ---- The client object and the state of its login

Client& NewPlayer() {
    g_client.dirtyFlag.clear();
    g_client.status = {};
    g_client.status.deviceUUIDNew = GetDeviceID3WithFile();
    CreatePlayerData();
    return g_client;
}

void CreatePlayerData() { g_client.player = std::make_unique<PlayerAbstract>(); }

void sendWorld(const std::string& name, const Packet& packet) {
    SendServer(name, g_client.getAccountId(), packet, SERVICE_WORLDSERVER);
}

void Client::SetLoginType(int type) {
    status.loginType = type;
    status.deviceAgentUUID.clear();
}

void Client::GoToGame() {
    status.bInGame = true;
    status.netConnectTime = 0;
}

void Client::SetStatus(LoginState state) {
    status.netStatus = state;
    if (state == NET_NONE || state == NET_OK) status.netConnectTime = 0;
    else takeLoginStep(state);
}

void Client::DisconnectServer() {
    ::DisconnectServer();
    OnDisconnect();
}

void Client::SetThirdPartyAuthorizationInfo(const std::string& nickname, std::string headimgurl, int64_t sex) {
    // Portraits are offered in several sizes. The game uses the one of 96 pixels.
    for (std::string size : {"/0", "/132"})
        if (headimgurl.ends_with(size)) headimgurl.replace(headimgurl.size() - size.size(), size.size(), "/96");
    status.ThirdPartyAuthorization = {nickname, headimgurl, sex};
    LuaUserDefault.setStringForKey("WeChat_nickname", nickname);
    LuaUserDefault.setStringForKey("WeChat_headimgurl", headimgurl);
    LuaUserDefault.setIntegerForKey("WeChat_sex", sex);
    LuaUserDefault.flush();
}

Client::Profile Client::getThirdPartyAuthorizationInfo() const {
    auto& profile = status.ThirdPartyAuthorization;
    bool outside = status.loginType != LOGIN_TYPE_GUEST && status.loginType != LOGIN_TYPE_ACCPASS;
    if (!outside || profile.nickname.empty() || profile.headimgurl.empty()) return {};
    return {profile.nickname, profile.headimgurl, GetMD5(profile.headimgurl), profile.sex};
}

// ---- Messages of the player server

bool hasPlayer(const char* message) {
    if (!g_client.player) logerror("%s player is not exist in the vm...", message);
    return bool(g_client.player);
}

static bool isWholeList(const Packet& entry) {
    constexpr int64_t OPERATION = 2, CHANGE = 5;
    return at(entry.list(), OPERATION) == cGetMessageCode("init") && at(entry.list(), CHANGE) == 0;
}

static void applyResult(Packet entry) {
    try {
        const int64_t system = entry.readInt();
        NetAbstract* unit = g_client.player->GetSystem(system);
        if (!unit) logerror("P_C_HandlePlayerInfoEventResp system:%lld is not exist...", (long long)system);
        else if (isWholeList(entry)) unit->readWholeList(entry);
        else unit->readStream(entry);
    } catch (const PacketFault& fault) {
        logerror("a result can't be read: %s", fault.what());
    }
}

void P_C_HandlePlayerInfoEventResp(int64_t, Packet& packet) {
    if (!hasPlayer(__func__)) return;
    // Each answer restarts the login's time limit, since the player's data may take long to arrive.
    if (g_client.status.netConnectTime) g_client.status.netConnectTime = gameTime();
    // Each entry is handled separately: if one can't be read or its screen fails, the others are still applied.
    while (!packet.atEnd()) trapped([&] { applyResult(Packet(packet.read())); });
}

void P_C_HandleServerResetPlayerData(int64_t, Packet&) {
    logerror("P_C_HandleServerResetPlayerData Server reset data...");
    g_client.player->ResetData(5);
}

// ---- The last logins on this device: {`lastLoginInfo`, `allLoginInfo` by login type and account id}

namespace {
void storeLogins(const Value& logins) {
    LocalDB().SaveLuaObj("INSERT OR REPLACE INTO ACC_CONF(ID, data) VALUES(1, ?);", logins);
}

Value storedLogins() {
    if (LocalDB().Exec("CREATE TABLE IF NOT EXISTS ACC_CONF (ID INTEGER primary key, data BLOB);") != 0)
        logwarn("create ACC_CONF table error");
    Value logins;
    LocalDB().GetLuaObj("SELECT data FROM ACC_CONF WHERE ID = 1;", logins);
    const Value& all = field(logins, "allLoginInfo");
    if (field(logins, "lastLoginInfo").is_object() && all.is_object() &&
        std::all_of(all.begin(), all.end(), [](const Value& agents) { return agents.is_object(); }))
        return logins;
    logwarn("load ACC_CONF error,new one");
    logins = {{"lastLoginInfo", Value::object()}, {"allLoginInfo", Value::object()}};
    storeLogins(logins);
    return logins;
}
}  // namespace

void SetLastLoginConfigPlayerID(int64_t playerId) {
    Value logins = storedLogins();
    const std::string& agent = g_client.status.deviceAgentUUID;
    const int type = g_client.GetLoginType();
    logins["lastLoginInfo"] = {{"loginType", type}, {"agentUUID", agent}};
    logins["allLoginInfo"][std::to_string(type)][agent] = {{"playerID", playerId},
                                                           {"accountID", g_client.getAccountId()}};
    storeLogins(logins);
}

int64_t GetLastLoginConfigPlayerID() {
    Value logins = storedLogins();
    Value& last = logins["lastLoginInfo"];
    if (!last.contains("loginType") || !last.contains("agentUUID")) return 0;
    const Value& agents = field(logins["allLoginInfo"], std::to_string(integer(last["loginType"])));
    if (const Value& entry = field(agents, text(last["agentUUID"])); !entry.is_null())
        return integer(field(entry, "playerID"));
    logerror("the last login is none of this device's logins");
    last = Value::object();
    storeLogins(logins);
    return 0;
}

// ---- Reports of this device's errors to the server

static void reportFlushErrors() {
    static std::vector<FlushError> waiting;
    for (FlushError& error : GetFlushError()) {
        logerror("flush error type:%d, from:%s", error.type, error.from.c_str());
        waiting.push_back(error);
    }
    if (waiting.empty() || g_client.GetLoginStatus() != NET_OK || !CheckNetConnected()) return;
    Packet packet;
    packet.write(g_client.GetPlayerId(), SERVER_VERSION, waiting.size());
    for (FlushError& error : waiting) packet.write(error.type, error.from);
    waiting.clear();
    sendWorld("C_P_FlushErrorSendServer", packet);
}

void loadPlayer() {
    packetCacheMgr::construct();
    director().every(10, [] {
        LocalDB().ErrorSendCache();
        reportFlushErrors();
    });
}
