// One connection to the server: first the steps of the login, then the player's operations.
#pragma once

#include "server/gatekeeper.h"
#include "server/server.h"

class ServerSession {
public:
    ServerSession(Server& server, std::shared_ptr<Connection> connection);
    // Closes the session's connection, because other objects may still hold it.
    ~ServerSession() { close(); }
    ServerSession(const ServerSession&) = delete;

    // Returns the player; 0 until they have logged in at the world server.
    int64_t player() const { return login && in ? login->player : 0; }
    // True as soon as the gate has accepted a login of this player, so before `player()` names them.
    bool hasLoginOf(int64_t player) const { return login && login->player == player; }
    void send(const std::string& message, const Packet& packet, int64_t header = 0);
    void close() { connection->close(); }
    // Ends the session for good, because the account plays on another device.
    void kick();
    // Call this when the player has logged in on another connection, with the same login or with a newer one.
    void replacedBy(const Login& other) { login.get() == &other ? close() : kick(); }
    // True if a stranger has taken too long to log in.
    bool overdue(int64_t now) const;
    bool waitsForPassword() const { return hashing; }

private:
    void receive(const Value& message);
    // Runs `act` as the answer to a message, and logs its exceptions.
    void answer(const std::string& message, const std::function<void()>& act);
    // Wraps a function for an answer that comes later. It does nothing if the session has ended by then.
    template <class T>
    std::function<void(T)> later(const char* message, std::function<void(T)> act) {
        return [this, session = std::weak_ptr(life), message, act = std::move(act)](T value) {
            if (session.expired()) return;
            passwordDone();
            answer(message, [&] { act(value); });
        };
    }
    void passwordDone();
    void handle(const std::string& name, Packet& packet, const Value& message);
    void transmit(Value message);  // sends a message with the login's proof
    // Ends the session as soon as the current message is handled.
    void dismiss();
    void stayFor(int64_t seconds);

    // ---- Messages to the account server
    struct Credentials {
        int kind = 0;
        std::string device, agent;
        int64_t bindAnswer = 0;
        int osType = 0;
        int64_t serverUuid = 0;
        std::string secret;  // proves the login's messages; "" if the client hasn't encrypted its device id
    };
    // Decrypts the device id if the client has encrypted it. Returns false if it was encrypted for another login.
    bool unseal(Credentials& given);
    void accountLogin(Packet& packet);
    void admit(const Credentials& given);
    void refuseLogin(int64_t code);
    void accountRegister(Packet& packet);
    void refuseAccount(int64_t code, const char* why);
    // ---- Messages to the gate server
    void gateLogin(Packet& packet, const Value& message);
    void gateReconnect(Packet& packet, const Value& message);
    // Returns the login with this uid if the message comes from its game. Counts failures, so that nobody can go on
    // guessing.
    std::shared_ptr<Login> loginOf(int64_t uid, const Value& message);
    // ---- Messages to the world server and the player server
    void worldLogin(Packet& packet);
    void sendRecords();  // sends all of the player's records
    void requestData();
    void resetData();
    void operation(Packet& packet);
    void ownProfile();
    void profiles(Packet& packet, bool withDetails);
    void logErrors(Packet& packet, const char* what, int width);

    Server& server;
    // This pointer expires when the session ends. Functions that run later can check it, because the connection may
    // exist for longer.
    const std::shared_ptr<void> life = std::make_shared<bool>();
    std::shared_ptr<Connection> connection;
    std::shared_ptr<Login> login;  // the player's login; null until the gate has accepted it
    std::string challenge;         // the random text that an encrypted device id has to contain
    int64_t until = 0;             // the time by which a stranger must have logged in
    int wrongSessions = 0, newPlayers = 0;
    bool in = false;       // the player has logged in at the world server or reconnected at the gate
    bool hashing = false;  // a password of this connection is being hashed
};
