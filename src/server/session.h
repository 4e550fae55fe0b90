// One connection to the server: the login chain from the server's side, then the player's operations.
#pragma once

#include "server/gatekeeper.h"
#include "server/server.h"

class ServerSession {
public:
    ServerSession(Server& server, std::shared_ptr<Connection> connection);
    // Whoever still holds the connection reaches nobody by it.
    ~ServerSession() { close(); }
    ServerSession(const ServerSession&) = delete;

    // 0 until the world server has let the player in.
    int64_t player() const { return login && in ? login->player : 0; }
    // True as soon as the gate has accepted a login of this player, so before `player()` names them.
    bool hasLoginOf(int64_t player) const { return login && login->player == player; }
    void send(const std::string& message, const Packet& packet, int64_t header = 0);
    void close() { connection->close(); }
    // Ends it for good: the account plays elsewhere.
    void kick();
    // Its player has come in on another connection, with the same login or with a newer one.
    void replacedBy(const Login& other) { login.get() == &other ? close() : kick(); }
    // A stranger has had his time.
    bool overdue(int64_t now) const;
    bool waitsForPassword() const { return hashing; }

private:
    void receive(const Value& message);
    // Runs it as the answer to a message. What it raises is logged.
    void answer(const std::string& message, const std::function<void()>& act);
    // For an answer that comes later: it does nothing if the session has ended by then.
    template <class T>
    std::function<void(T)> later(const char* message, std::function<void(T)> act) {
        return [this, session = std::weak_ptr(life), message, act = std::move(act)](T value) {
            if (session.expired()) return;
            passwordDone();
            answer(message, [&] { act(value); });
        };
    }
    void passwordDone();
    void handle(const std::string& name, Packet& packet);
    // Ends it as soon as this message is done with.
    void dismiss();
    void stayFor(int64_t seconds);

    // Account server
    struct Credentials {
        int kind = 0;
        std::string device, agent;
        int64_t bindAnswer = 0;
        int osType = 0;
        int64_t serverUuid = 0;
    };
    // False for a sealed id that was sealed for another login.
    bool unseal(Credentials& given);
    void accountLogin(Packet& packet);
    void admit(const Credentials& given);
    void refuseLogin(int64_t code);
    void accountRegister(Packet& packet);
    void refuseAccount(int64_t code, const char* why);
    // Gate
    void gateLogin(Packet& packet);
    void gateReconnect(Packet& packet);
    // The login of a session's number. Nobody may go on guessing.
    std::shared_ptr<Login> loginOf(int64_t uid);
    // World and player server
    void worldLogin(Packet& packet);
    void sendRecords();  // all of his
    void requestData();
    void resetData();
    void operation(Packet& packet);
    void ownProfile();
    void profiles(Packet& packet, bool withDetails);
    void logErrors(Packet& packet, const char* what, int width);

    Server& server;
    const std::shared_ptr<void> life = std::make_shared<bool>();  // ends with the session, the connection perhaps later
    std::shared_ptr<Connection> connection;
    std::shared_ptr<Login> login;  // once the gate has let it in
    std::string challenge;         // what a sealed id has to answer
    int64_t until = 0;             // a stranger has to be in
    int wrongSessions = 0, newPlayers = 0;
    bool in = false;       // the world server has let it in, or the gate let it come back
    bool hashing = false;  // a password of this connection
};
