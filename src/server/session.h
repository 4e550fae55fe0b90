// One connection to the server: the login chain from the server's side, then the player's operations.
#pragma once

#include "server/server.h"

// A login that the account server has allowed. Its uid proves it to gate and world server.
struct Login {
    int64_t account = 0, player = 0;
    std::string device;
    int osType = 0;
    int64_t serverUuid = 0;
    bool playing = false;    // was in the game, so the gate may resume it
    bool kickedOut = false;  // another device has taken over
};

class ServerSession {
public:
    ServerSession(Server& server, std::shared_ptr<Connection> connection);

    // 0 until the world server has let the player in.
    int64_t player() const { return login && login->playing ? login->player : 0; }
    void send(const std::string& message, const Packet& packet, int64_t header = 0);
    void close() { connection->close(); }
    // Ends it for good: the account plays elsewhere.
    void kick();
    // Its player has come back on another connection.
    void replaced() { login->kickedOut ? kick() : close(); }

private:
    void receive(const Value& message);
    void handle(int64_t code, Packet& packet);

    // Account server
    void accountLogin(Packet& packet);
    void accountRegister(Packet& packet);
    // Gate
    void gateLogin(Packet& packet);
    void gateReconnect(Packet& packet);
    // World and player server
    void worldLogin(Packet& packet);
    void requestData();
    void resetData();
    void operation(Packet& packet);
    void ownProfile();
    void profiles(Packet& packet, bool withDetails);
    void logErrors(Packet& packet, const char* what, int width);

    Server& server;
    std::shared_ptr<Connection> connection;
    std::shared_ptr<Login> login;  // once the gate has let it in
};
