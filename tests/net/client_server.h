// Client and server on one thread, without screens: each frame first brings home everything that is under way.
#pragma once

#include <gtest/gtest.h>

#include "engine/director.h"
#include "host/clock.h"
#include "host/data_folder.h"
#include "host/main_thread.h"
#include "net/connection.h"
#include "net/login.h"
#include "server/server.h"

// Loads the modules of the client's network layer once.
void loadNetModules();

class ClientServerTest : public testing::Test {
protected:
    ClientServerTest();
    ~ClientServerTest() override;

    void frame(double seconds = 0.05);
    // Frames until it holds, for so many seconds of the clock at most.
    bool until(const std::function<bool()>& holds, double seconds = 60);
    bool inGame() { return g_client.IsInGame() && g_client.GetLoginStatus() == NET_OK && clua_checkConnectted(); }
    void login() {
        SetAccountAddr("127.0.0.1", server->port());
        startLogin(LOGIN_TYPE_GUEST);
    }
    // Starts the server again on its port, with its world.
    void restart();

    std::string folder;
    std::unique_ptr<Server> server;
    int port = 0;
    std::vector<std::string> log;
};
