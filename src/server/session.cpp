#include "server/session.h"

#include "host/device.h"
#include "host/digest.h"
#include "host/log.h"
#include "host/message.h"
#include "login/verify_code.h"
#include "net/player.h"
#include "runtime/game_clock.h"
#include "runtime/plain_text.h"
#include "server/limits.h"
#include "server/new_player.h"
#include "server/player_profile.h"
#include "server/request.h"
#include "server/world_store.h"
#include "social/wechat_record.h"

ServerSession::ServerSession(Server& server, std::shared_ptr<Connection> opened)
    : server(server), connection(std::move(opened)) {
    connection->onMessage = [this](const Value& message) { receive(message); };
    connection->onClosed = [this] { this->server.closed(this); };
    stayFor(LOGIN_SECONDS);
}

// Gives the connection the full time to log in again, because the time that its password has waited for a hash doesn't
// count.
void ServerSession::passwordDone() {
    hashing = false;
    stayFor(LOGIN_SECONDS);
}

void ServerSession::stayFor(int64_t seconds) { until = serverNow() + seconds; }
// True if a stranger has taken too long to log in. The second condition holds after the clock was set back. Otherwise a
// stranger could stay connected for years.
bool ServerSession::overdue(int64_t now) const { return now > until || until > now + BINDING_SECONDS; }

void ServerSession::dismiss() {
    login.reset();
    until = 0;
    close();
}

static Value named(const std::string& message, const Packet& packet) {
    Value values = packet.list();
    values.insert(values.begin(), cGetMessageCode(message));
    return values;
}

void ServerSession::send(const std::string& message, const Packet& packet, int64_t header) {
    transmit({header, named(message, packet)});
}

void ServerSession::transmit(Value message) {
    if (login) login->proofs.sign(message);
    connection->send(message);
}

void ServerSession::kick() {
    if (login) login->kickedOut = true;
    login.reset();
    send("G_C_HandleClientKickWeChatResp", Packet());
    close();
}

void ServerSession::receive(const Value& message) {
    // A message is {service, 0, target, values}, and may end with its number and proof. One process plays all services,
    // so the name of the message is enough.
    Packet packet(at(message, 4));
    std::string name = messageName(0);
    answer(name, [&] { handle(name = messageName(packet.readInt()), packet, message); });
}

void ServerSession::answer(const std::string& message, const std::function<void()>& act) {
    try {
        act();
    } catch (const PacketFault& fault) {
        logwarn("server: %s can't be read: %s", message.c_str(), fault.what());
    } catch (const std::exception& error) {
        server.undoChanges();
        server.failed(message, error);
        // A full disk can't store a new player, and the client has to be told.
        if (message == "C_A_HandleClientLoginRequest") refuseLogin(LUMEX_SYSTEM_BUSY);
        if (message == "C_A_HandleClientRegisterRequest") refuseAccount(LUMEX_SYSTEM_BUSY, "服务器繁忙");
    }
}

void ServerSession::handle(const std::string& name, Packet& packet, const Value& message) {
    if (name == "C_A_HandleClientChallenge")
        return send("A_C_ClientChallengeResp", Packet().write(challenge = newUuid()));
    if (name == "C_A_HandleClientLoginRequest") return accountLogin(packet);
    if (name == "C_A_HandleClientRegisterRequest") return accountRegister(packet);
    if (name == "C_G_HandleClientLoginGate") return gateLogin(packet, message);
    if (name == "C_G_HandleClientReconnectGate") return gateReconnect(packet, message);
    if (login && !login->proofs.accept(message)) throw PacketFault("not from the player's game");
    if (name == "C_W_HandleClientLoginPlayer") return worldLogin(packet);

    // All other messages need a player who is logged in. The client may report errors before it knows the player's id.
    if (!player()) throw PacketFault("nobody is in");
    if (name == "C_P_Sqlite3ErrorSendServer")
        return packet.readInt(), packet.readInt(), logErrors(packet, "database", 3);
    if (name == "C_P_FlushErrorSendServer") return packet.readInt(), logErrors(packet, "flush", 2);
    if (packet.readInt() != player()) throw PacketFault("not this connection's player");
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

// ---- Messages to the account server: logins and new accounts

// The most bytes of an encrypted device id, of a decrypted one, and of a player's profile from a chat service. They are
// limited because ids and profiles are stored forever.
constexpr size_t LONGEST_SEALED = 2048, LONGEST_ID = 256, LONGEST_PROFILE = 2048;

void ServerSession::refuseLogin(int64_t code) { send("A_C_ClientLoginResp", Packet().write(code, 0, 0, 0, 0, 0)); }

bool ServerSession::unseal(Credentials& given) {
    const auto opened = keysOf(server).unseal(given.device);
    if (!opened) return true;  // the client hasn't encrypted the device id
    const Value parts = Value::parse(*opened, nullptr, false);
    const std::string id = text(at(parts, 2));
    if (challenge.empty() || parts != Value{challenge, id, given.kind, given.agent, given.bindAnswer}) return false;
    // Both ends have made a new part of the secret, the challenge and the encryption. So neither accepts an earlier
    // login's messages.
    given.secret = given.device + id;
    given.device = id;
    server.world->renameGuest(id,
                              [key = keysOf(server).open()](const std::string& former) { return idAt(key, former); });
    return true;
}

void ServerSession::accountLogin(Packet& packet) {
    Credentials given{.kind = int(packet.readInt())};
    packet.readInt(), packet.readInt(), packet.readInt();  // skips the client's time and version, and a 0
    given.device = packet.readString();
    int64_t proof = packet.readInt();
    given.agent = packet.readString();
    const std::string password = packet.readString();
    given.bindAnswer = packet.readInt();
    given.osType = int(packet.readInt());
    packet.readString();  // the device's advertising id, which the server ignores
    given.serverUuid = packet.readInt();
    packet.readInt();  // the client's channel, which the server ignores

    if (given.device.size() > LONGEST_SEALED || proof != verifyCode(given.device) || !unseal(given) ||
        given.device.empty() || given.device.size() > LONGEST_ID)
        return refuseLogin(LUMEX_PARA_ERROR);
    if (given.kind < LOGIN_TYPE_GUEST || given.kind > LOGIN_TYPE_OSTREL) return refuseLogin(LOGIN_TYPE_ERROR);
    if (given.kind == LOGIN_TYPE_GUEST) given.agent = given.device;
    if (given.agent.empty() || given.agent.size() > LONGEST_ID) return refuseLogin(LUMEX_PARA_ERROR);
    if (given.kind != LOGIN_TYPE_ACCPASS) return admit(given);

    auto account = server.world->account(given.kind, given.agent);
    if (!account) return refuseLogin(LUMEX_ACCOUNT_UNEXIST);
    if (std::exchange(hashing, true)) return refuseLogin(LUMEX_SYSTEM_BUSY);
    auto verified =
        later<std::optional<bool>>("C_A_HandleClientLoginRequest", [this, given](std::optional<bool> right) {
            right == true ? admit(given) : refuseLogin(right ? LUMEX_PWD_ERROR : LUMEX_SYSTEM_BUSY);
        });
    server.gatekeeper->passwords.verify(given.agent, account->passwordHash, password, verified);
}

void ServerSession::admit(const Credentials& given) {
    const auto& [kind, device, agent, bindAnswer, osType, serverUuid, secret] = given;
    auto account = server.world->account(kind, agent);
    bool outside = kind == LOGIN_TYPE_WECHAT || kind == LOGIN_TYPE_OSTREL;
    auto guest = outside ? server.world->account(LOGIN_TYPE_GUEST, device) : std::nullopt;
    if ((!account || !account->player) && guest && guest->player && bindAnswer == 0) {
        stayFor(BINDING_SECONDS);
        return refuseLogin(ERROR_LOGIN_VERIFY_3RD_BIND);
    }
    const bool moves =
        guest && guest->player && bindAnswer == ERROR_LOGIN_VERIFY_3RD_BIND && !(account && account->player);
    const bool isNew = !moves && !(account && account->player);
    if (isNew && (newPlayers == NEW_PLAYERS_A_CONNECTION || !server.gatekeeper->newPlayers.take()))
        return refuseLogin(LUMEX_SYSTEM_BUSY);
    if (!account) account = server.world->addAccount(kind, agent);

    auto login = std::make_shared<Login>(Login{account->id, account->player, device, osType, serverUuid});
    login->proofs = Proofs(Proofs::SERVER, secret);
    challenge.clear();  // a second login with the same secret would accept the first one's messages again
    if (moves) {
        // The guest's player moves to the account. The device's next guest gets a new player.
        login->player = guest->player;
        server.world->setPlayer(account->id, login->player);
        server.world->setPlayer(guest->id, 0);
    } else if (isNew) {
        ++newPlayers;
        login->player = server.world->newPlayerId();
        server.create(*login);
        server.world->setPlayer(account->id, login->player);
    }

    const int64_t uid = server.gatekeeper->logins.add(login);
    stayFor(LOGIN_SECONDS);
    send("A_C_ClientLoginResp", Packet().write(ERROR_NONE, uid, account->id, login->player, isNew ? 1 : 0, 0, 1, 1, 1,
                                               server.config.address, server.port(), serverNow()));
}

void ServerSession::refuseAccount(int64_t code, const char* why) {
    send("A_C_ClientRegisterResp", Packet().write(code, why));
}

void ServerSession::accountRegister(Packet& packet) {
    int kind = int(packet.readInt());
    packet.readInt(), packet.readInt(), packet.readInt();
    std::string device = packet.readString();
    int64_t proof = packet.readInt();
    std::string agent = packet.readString(), name = packet.readString(), password = packet.readString();

    if (kind != LOGIN_TYPE_ACCPASS || proof != verifyCode(device) || agent != getUUIDString(name))
        return refuseAccount(LUMEX_PARA_ERROR, "参数错误");
    if (name.empty() || name.size() > 64) return refuseAccount(LUMEX_ACCOUNT_ERROR, "账号名不可用");
    if (password.empty() || password.size() > 128) return refuseAccount(LUMEX_REGISTER_FAIL, "密码不可用");
    if (server.world->account(kind, agent)) return refuseAccount(LUMEX_ACCOUNT_EXIST, "账号已存在");
    if (hashing || !server.gatekeeper->newPlayers.take()) return refuseAccount(LUMEX_SYSTEM_BUSY, "服务器繁忙");
    hashing = true;
    auto hashed =
        later<const std::string&>("C_A_HandleClientRegisterRequest", [this, kind, agent](const std::string& hash) {
            if (hash.empty()) return refuseAccount(LUMEX_SYSTEM_BUSY, "服务器繁忙");
            // Another client may have registered this account meanwhile.
            if (server.world->account(kind, agent)) return refuseAccount(LUMEX_ACCOUNT_EXIST, "账号已存在");
            server.world->addAccount(kind, agent, hash);
            send("A_C_ClientRegisterResp", Packet().write(ERROR_NONE));
        });
    server.gatekeeper->passwords.hash(password, hashed);
}

// ---- Messages to the gate server

std::shared_ptr<Login> ServerSession::loginOf(int64_t uid, const Value& message) {
    auto found = server.gatekeeper->logins.find(uid);
    if (found && found->proofs.accept(message)) return found;
    ++wrongSessions;
    return nullptr;
}

void ServerSession::gateLogin(Packet& packet, const Value& message) {
    auto found = loginOf(packet.readInt(), message);
    int64_t player = packet.readInt();
    int64_t result = ERROR_NONE;
    if (!found || found->kickedOut) result = LOGIN_GATE_UID_NOT_MATCH;
    else if (found->player != player) result = LOGIN_PLAYER_NOT_EXIST;
    if (result == ERROR_NONE) login = found, in = false;
    send("G_C_LoginGateResp", Packet().write(result));
    if (wrongSessions == WRONG_SESSIONS) dismiss();
}

void ServerSession::gateReconnect(Packet& packet, const Value& message) {
    auto found = loginOf(packet.readInt(), message);
    // The number of the last answer that the client has got. Older clients don't send it.
    const int64_t received = packet.atEnd() ? INT64_MAX : packet.readInt();
    int64_t result = ERROR_NONE;
    if (!found || !found->playing) result = GATE_RECONNECT_INFO_MISS;
    else if (found->kickedOut) result = GATE_RECONNECT_KICK_BY_WECHAT;
    if (result == ERROR_NONE) {
        login = found;
        in = true;
        connection->takeUpTo(PLAYERS_MESSAGE);
        server.takeOver(*login, this);
        // The answers and changes that were sent since the connection broke are lost. The last answers are sent again,
        // because a fight that the player has paid for begins with its answer. Then all records follow.
        for (auto& [number, answer] : server.gatekeeper->lastAnswers[player()])
            if (number > received) send("P_C_HandlePlayerInfoEventResp", Packet(Value::from_msgpack(answer)), number);
        sendRecords();
    }
    send("G_C_HandleClientReconnectGateResp", Packet(), result);
    if (wrongSessions == WRONG_SESSIONS) dismiss();
    if (result != ERROR_NONE) return;
    for (auto* tell : missedNews()) tell(server, *server.player(player()));
    server.keepChanges(0);
}

// ---- Messages to the world server

void ServerSession::worldLogin(Packet& packet) {
    packet.readInt();  // the login's number (uid), which the gate server has checked
    int64_t player = packet.readInt();
    packet.readInt();  // the client's channel, which the server ignores
    Value profile = Value::object();
    for (const char* key : {"nickname", "headimgurl", "headmd5"}) profile[key] = packet.readString();
    profile["sex"] = packet.readInt();
    if (!login || login->kickedOut || login->player != player)
        return send("W_C_PlayerLoginResp", Packet().write(LOGIN_PLAYER_NOT_EXIST));
    // A client that doesn't know the profile sends empty texts, which must not replace the stored profile.
    if (profile["nickname"] != "" && packMessage(profile).size() <= LONGEST_PROFILE) {
        // Other players see the outside account's nickname in place of the player's name. So both follow the same
        // rules.
        std::string nickname = madeName(text(profile["nickname"]), PLAYER_NAME);
        // Nobody can take another player's name as a nickname.
        if (server.population.isSimulatedName(nickname) || server.world->isTaken(nickname, player)) nickname.clear();
        if (nickname.empty()) nickname = server.player(player)->base.read().playerName;
        profile["nickname"] = nickname.empty() ? "玩家" + std::to_string(player) : nickname;
        server.player(player)->notes.of<OutsideNotes>().profile = fromStored<WeChatRecord>(profile);
        server.keepChanges(0);
    }
    server.takeOver(*login, this);
    login->playing = in = true;
    connection->takeUpTo(PLAYERS_MESSAGE);
    server.latest = player;
    server.gatekeeper->lastAnswers.erase(player);  // these were the answers to an earlier login
    send("W_C_PlayerLoginResp", Packet().write(ERROR_NONE, player));
}

// ---- Messages to the player server

static Packet allUnits(const ServerPlayer& player) {
    Packet entries;
    for (Records* records : player.units) entries.write(records->init());
    return entries;
}

// Sends the player's records, which replace those that the client holds. Each unit travels in a message of its own,
// since all together may be longer than a message can be.
void ServerSession::sendRecords() {
    for (Records* records : server.player(player())->units)
        send("P_C_HandlePlayerInfoEventResp", Packet().write(records->init()));
}

void ServerSession::requestData() {
    ServerPlayer& player = *server.player(this->player());
    Packet values = server.welcome(player);
    sendRecords();
    // The last message lets the client enter the game. The reward for the time away must arrive before that to be
    // shown.
    server.afterLogin(player);
    send("P_C_RequestPlayerDataResp", values);
}

void ServerSession::resetData() {
    ServerPlayer& player = *server.player(this->player());
    // The messages are sent as one batch. Between the first two, the client's units are empty, which no frame must
    // show.
    transmit({0, Value::array({named("P_C_ResetPlayerDataResp", Packet().write(player.basic.read().MaxMap)),
                               named("P_C_HandlePlayerInfoEventResp", allUnits(player)),
                               named("P_C_ResetPlayerDataResp", Packet().write(ERROR_SUCCESS))})});
}

void ServerSession::operation(Packet& packet) {
    packet.readFlag();
    Packet entries(server.answeredToClient(*server.player(player()), packet.readTable()));
    if (entries.atEnd()) return;
    const int64_t number = ++server.gatekeeper->answered;
    send("P_C_HandlePlayerInfoEventResp", entries, number);
    auto& kept = server.gatekeeper->lastAnswers[player()];
    kept.emplace(number, packMessage(entries.list()));
    if (kept.size() > ANSWERS_KEPT) kept.erase(kept.begin());
}

void ServerSession::ownProfile() {
    const WeChatRecord profile = server.player(player())->notes.read<OutsideNotes>().profile;
    send("P_C_GetSelfWeChatInfoResp", Packet().write(profile.nickname, profile.sex, profile.headmd5));
}

void ServerSession::profiles(Packet& packet, bool withDetails) {
    Packet answer;
    int64_t count = packet.readCount();
    if (count > MOST_PROFILES) throw PacketFault("too many players at once");
    answer.write(count);
    for (; count > 0; --count) {
        const int64_t id = packet.readInt();
        const ProfilePtr one = server.population.profile(id);
        const WeChatRecord outside = one ? one->outside : WeChatRecord();
        if (withDetails) answer.write(id, outside.nickname, outside.headimgurl, outside.headmd5, outside.sex);
        else answer.write(id, outside.nickname, outside.headmd5);
    }
    send(withDetails ? "P_C_GetFriendWeChatInfoResp" : "P_C_GetOtherWeChatSimpleInfoResp", answer);
}

void ServerSession::logErrors(Packet& packet, const char* what, int width) {
    int64_t version = packet.readInt();
    for (int64_t n = packet.readCount(width); n > 0 && server.gatekeeper->takesReport(player()); --n) {
        std::string error;
        for (int i = 0; i < width; ++i)
            error += " " + packet.read().dump(-1, ' ', true, Value::error_handler_t::replace).substr(0, REPORT_BYTES);
        force_print("server: %s error of client %lld:%s", what, (long long)version, error.c_str());
    }
}
