#include "server/session.h"

#include <sodium.h>

#include "host/digest.h"
#include "host/message.h"
#include "login/verify_code.h"
#include "net/player.h"
#include "runtime/log.h"
#include "server/new_player.h"
#include "server/world_store.h"
#include "social/wechat_record.h"

ServerSession::ServerSession(Server& server, std::shared_ptr<Connection> opened)
    : server(server), connection(std::move(opened)) {
    connection->onMessage = [this](const Value& message) { receive(message); };
    connection->onClosed = [this] { this->server.closed(this); };
}

static Value named(const std::string& message, const Packet& packet) {
    Value values = packet.list();
    values.insert(values.begin(), cGetMessageCode(message));
    return values;
}

void ServerSession::send(const std::string& message, const Packet& packet, int64_t header) {
    connection->send({header, named(message, packet)});
}

void ServerSession::kick() {
    if (login) login->kickedOut = true;
    login.reset();
    send("G_C_HandleClientKickWeChatResp", Packet());
    close();
}

void ServerSession::receive(const Value& message) {
    // {service, 0, target, values}: one process plays all services, so the message's name says enough.
    Packet packet(at(message, 4));
    int64_t code = 0;
    try {
        handle(code = packet.readInt(), packet);
    } catch (const PacketFault& fault) {
        logwarn("server: %s can't be read: %s", messageName(code).c_str(), fault.what());
    } catch (const std::exception& error) {
        server.undoChanges();
        server.failed(messageName(code), error);
    }
}

void ServerSession::handle(int64_t code, Packet& packet) {
    const std::string& name = messageName(code);
    if (name == "C_A_HandleClientLoginRequest") return accountLogin(packet);
    if (name == "C_A_HandleClientRegisterRequest") return accountRegister(packet);
    if (name == "C_G_HandleClientLoginGate") return gateLogin(packet);
    if (name == "C_G_HandleClientReconnectGate") return gateReconnect(packet);
    if (name == "C_W_HandleClientLoginPlayer") return worldLogin(packet);

    // Everything else belongs to a player who is in. These two may come from a client that doesn't know yet who he is.
    if (name == "C_P_Sqlite3ErrorSendServer")
        return packet.readInt(), packet.readInt(), logErrors(packet, "database", 3);
    if (name == "C_P_FlushErrorSendServer") return packet.readInt(), logErrors(packet, "flush", 2);
    if (!player() || packet.readInt() != player()) throw PacketFault("not this connection's player");
    if (name == "C_P_RequestPlayerData") return requestData();
    if (name == "C_P_HandlePlayerInfoEventRequest") return operation(packet);
    if (name == "C_P_ResetPlayerData") return resetData();
    if (name == "C_P_ResetPlayerDataEnd")
        return network_log("server: player %lld has all his data", (long long)player());
    if (name == "C_P_HandleClientGetSelfWeChatInfo") return ownProfile();
    if (name == "C_P_HandleClientGetFriendWeChatInfo") return profiles(packet, true);
    if (name == "C_P_HandleClientGetOtherWeChatSimpleInfo") return profiles(packet, false);
    throw PacketFault("no such request");
}

// ---- Account server

constexpr size_t LONGEST_ID = 256, LONGEST_PROFILE = 2048;  // in bytes; both are kept for good

void ServerSession::accountLogin(Packet& packet) {
    int kind = int(packet.readInt());
    packet.readInt(), packet.readInt(), packet.readInt();  // the client's time and version, 0
    std::string device = packet.readString();
    int64_t proof = packet.readInt();
    std::string agent = packet.readString(), password = packet.readString();
    int64_t bindAnswer = packet.readInt();
    int osType = int(packet.readInt());
    packet.readString();  // advertising id
    int64_t serverUuid = packet.readInt();
    packet.readInt();  // channel

    auto refuse = [&](int64_t code) { send("A_C_ClientLoginResp", Packet().write(code, 0, 0, 0, 0, 0)); };
    if (device.empty() || device.size() > LONGEST_ID || proof != verifyCode(device)) return refuse(LUMEX_PARA_ERROR);
    if (kind < LOGIN_TYPE_GUEST || kind > LOGIN_TYPE_OSTREL) return refuse(LOGIN_TYPE_ERROR);
    if (kind == LOGIN_TYPE_GUEST) agent = device;
    if (agent.empty() || agent.size() > LONGEST_ID) return refuse(LUMEX_PARA_ERROR);

    auto account = server.world->account(kind, agent);
    if (kind == LOGIN_TYPE_ACCPASS) {
        if (!account) return refuse(LUMEX_ACCOUNT_UNEXIST);
        if (crypto_pwhash_str_verify(account->passwordHash.c_str(), password.data(), password.size()) != 0)
            return refuse(LUMEX_PWD_ERROR);
    }
    bool outside = kind == LOGIN_TYPE_WECHAT || kind == LOGIN_TYPE_OSTREL;
    auto guest = outside ? server.world->account(LOGIN_TYPE_GUEST, device) : std::nullopt;
    if ((!account || !account->player) && guest && guest->player && bindAnswer == 0)
        return refuse(ERROR_LOGIN_VERIFY_3RD_BIND);
    if (!account) account = server.world->addAccount(kind, agent);

    auto login = std::make_shared<Login>(Login{account->id, account->player, device, osType, serverUuid});
    bool isNew = false;
    if (!account->player && guest && guest->player && bindAnswer == ERROR_LOGIN_VERIFY_3RD_BIND) {
        // The guest's record moves: the device's next guest starts anew.
        login->player = guest->player;
        server.world->setPlayer(account->id, login->player);
        server.world->setPlayer(guest->id, 0);
    } else if (!account->player) {
        isNew = true;
        login->player = server.world->newPlayerId();
        server.create(*login);
        server.world->setPlayer(account->id, login->player);
    }

    int64_t uid = 0;
    while (uid == 0 || server.logins.contains(uid)) uid = randombytes_uniform(INT32_MAX);
    std::erase_if(server.logins,
                  [&](auto& old) { return old.second->player == login->player && old.second->device == device; });
    server.logins[uid] = login;
    send("A_C_ClientLoginResp", Packet().write(ERROR_NONE, uid, account->id, login->player, isNew ? 1 : 0, 0, 1, 1, 1,
                                               server.config.address, server.port(), serverNow()));
}

void ServerSession::accountRegister(Packet& packet) {
    int kind = int(packet.readInt());
    packet.readInt(), packet.readInt(), packet.readInt();
    std::string device = packet.readString();
    int64_t proof = packet.readInt();
    std::string agent = packet.readString(), name = packet.readString(), password = packet.readString();

    auto refuse = [&](int64_t code, const char* why) { send("A_C_ClientRegisterResp", Packet().write(code, why)); };
    if (kind != LOGIN_TYPE_ACCPASS || proof != verifyCode(device) || agent != getUUIDString(name))
        return refuse(LUMEX_PARA_ERROR, "参数错误");
    if (name.empty() || name.size() > 64) return refuse(LUMEX_ACCOUNT_ERROR, "账号名不可用");
    if (password.empty() || password.size() > 128) return refuse(LUMEX_REGISTER_FAIL, "密码不可用");
    if (server.world->account(kind, agent)) return refuse(LUMEX_ACCOUNT_EXIST, "账号已存在");
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        return refuse(LUMEX_SYSTEM_BUSY, "服务器繁忙");
    server.world->addAccount(kind, agent, hash);
    send("A_C_ClientRegisterResp", Packet().write(ERROR_NONE));
}

// ---- Gate

void ServerSession::gateLogin(Packet& packet) {
    int64_t uid = packet.readInt(), player = packet.readInt();
    auto found = server.logins.find(uid);
    int64_t result = ERROR_NONE;
    if (found == server.logins.end() || found->second->kickedOut) result = LOGIN_GATE_UID_NOT_MATCH;
    else if (found->second->player != player) result = LOGIN_PLAYER_NOT_EXIST;
    if (result == ERROR_NONE) login = found->second;
    send("G_C_LoginGateResp", Packet().write(result));
}

void ServerSession::gateReconnect(Packet& packet) {
    auto found = server.logins.find(packet.readInt());
    int64_t result = ERROR_NONE;
    if (found == server.logins.end() || !found->second->playing) result = GATE_RECONNECT_INFO_MISS;
    else if (found->second->kickedOut) result = GATE_RECONNECT_KICK_BY_WECHAT;
    if (result == ERROR_NONE) {
        login = found->second;
        server.takeOver(*login, this);
    }
    send("G_C_HandleClientReconnectGateResp", Packet(), result);
}

// ---- World server

void ServerSession::worldLogin(Packet& packet) {
    packet.readInt();  // the uid, which the gate has checked
    int64_t player = packet.readInt();
    packet.readInt();  // channel
    Value profile = Value::object();
    for (const char* key : {"nickname", "headimgurl", "headmd5"}) profile[key] = packet.readString();
    profile["sex"] = packet.readInt();
    if (!login || login->kickedOut || login->player != player)
        return send("W_C_PlayerLoginResp", Packet().write(LOGIN_PLAYER_NOT_EXIST));
    // A client that doesn't know the profile sends blanks, which say nothing about it.
    if (profile["nickname"] != "" && packMessage(profile).size() <= LONGEST_PROFILE) {
        server.player(player)->notes["profile"] = profile;
        server.keepChanges(0);
    }
    server.takeOver(*login, this);
    login->playing = true;
    server.latest = player;
    send("W_C_PlayerLoginResp", Packet().write(ERROR_NONE, player));
}

// ---- Player server

static Packet allUnits(const ServerPlayer& player) {
    Packet entries;
    for (Records* records : player.units) entries.write(records->init());
    return entries;
}

void ServerSession::requestData() {
    ServerPlayer& player = *server.player(this->player());
    Packet values = server.welcome(player);
    send("P_C_HandlePlayerInfoEventResp", allUnits(player));
    send("P_C_RequestPlayerDataResp", values);
    server.afterLogin(player);
}

void ServerSession::resetData() {
    ServerPlayer& player = *server.player(this->player());
    // As one batch: between the first two the client's units are empty, and no frame must see them so.
    connection->send({0, Value::array({named("P_C_ResetPlayerDataResp", Packet().write(player.basic.read().MaxMap)),
                                       named("P_C_HandlePlayerInfoEventResp", allUnits(player)),
                                       named("P_C_ResetPlayerDataResp", Packet().write(ERROR_SUCCESS))})});
}

void ServerSession::operation(Packet& packet) {
    packet.readFlag();
    Packet entries(server.answered(*server.player(player()), packet.readTable()));
    if (!entries.atEnd()) send("P_C_HandlePlayerInfoEventResp", entries);
}

// Only players with an account from outside have one; for all others each value is blank.
static WeChatRecord outsideProfile(const ServerPlayer* player) {
    return player ? fromStored<WeChatRecord>(field(player->notes, "profile")) : WeChatRecord();
}

void ServerSession::ownProfile() {
    const WeChatRecord profile = outsideProfile(server.player(player()));
    send("P_C_GetSelfWeChatInfoResp", Packet().write(profile.nickname, profile.sex, profile.headmd5));
}

void ServerSession::profiles(Packet& packet, bool withDetails) {
    Packet answer;
    int64_t count = packet.readCount();
    answer.write(count);
    for (; count > 0; --count) {
        const int64_t id = packet.readInt();
        const WeChatRecord profile = outsideProfile(server.player(id));
        if (withDetails) answer.write(id, profile.nickname, profile.headimgurl, profile.headmd5, profile.sex);
        else answer.write(id, profile.nickname, profile.headmd5);
    }
    send(withDetails ? "P_C_GetFriendWeChatInfoResp" : "P_C_GetOtherWeChatSimpleInfoResp", answer);
}

void ServerSession::logErrors(Packet& packet, const char* what, int width) {
    int64_t version = packet.readInt();
    for (int64_t n = packet.readCount(width); n > 0; --n) {
        std::string error;
        for (int i = 0; i < width; ++i)
            error += " " + packet.read().dump(-1, ' ', false, Value::error_handler_t::replace);
        force_print("server: %s error of client %lld:%s", what, (long long)version, error.c_str());
    }
}
