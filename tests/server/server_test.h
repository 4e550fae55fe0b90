// The fixture for tests of the server's answers: a server with one player, but without a client.
#pragma once

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "host/clock.h"
#include "runtime/repository.h"
#include "server/server.h"
#include "server/session.h"

// While this exists, no file can be written, as on a full disk.
struct FullDisk {
    rlimit usual;
    FullDisk() {
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit none{0, usual.rlim_max};
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual); }
};

class ServerTest : public testing::Test {
protected:
    // The test begins on Wednesday, 2024-05-15, at noon in UTC+8. The player has a name and has finished the guide.
    ServerTest() {
        hostClock.set(1715745600);
        server = std::make_unique<Server>();
        player = &server->create({.account = 1, .player = 20000001, .device = "test"});
        player->basic->RookieStep = 1047;
        player->base->playerName = "主公";
        player->keep();
    }
    ~ServerTest() override { hostClock.release(); }

    // Runs an operation as the player's request. Returns its code, and keeps the answer's values in `extra`.
    template <class... Arguments>
    int64_t ask(SystemId system, const std::string& operation, Arguments... arguments) {
        return askAs(*player, system, operation, arguments...);
    }
    // Runs an operation as the request of another player, such as `server->standIn()`.
    template <class... Arguments>
    int64_t askAs(ServerPlayer& asker, SystemId system, const std::string& operation, Arguments... arguments) {
        server->keep();
        Value list = Value::array();
        (list.push_back(Value(arguments)), ...);
        auto outcome = server->actFor(asker, system, operation, list);
        extra = outcome.extra;
        return outcome.code;
    }
    BasicRecord& basic() { return *player->basic; }
    void fillBag(int64_t piece = 10014102) {
        while (player->freeItemPlaces() > 0) player->addItem(piece, 0);
    }

    std::unique_ptr<Server> server;
    ServerPlayer* player = nullptr;
    Value extra;
};
