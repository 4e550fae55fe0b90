// Tests the overlay that blocks touches until the server has answered: how long it stays, and that it always closes.
#include "dialogs/waiting.h"
#include "engine/director.h"
#include "host/transport.h"
#include "net/connection.h"
#include "profile/cooldown.h"
#include "server/request.h"
#include "tests/puzzle/puzzle_game_test.h"

namespace {

using Waits = PuzzleGameTest;

// A connection between client and server that delays all messages.
class SlowLine {
public:
    SlowLine(int serverPort, double seconds)
        : listener(listenOn("127.0.0.1", 0, [=, this](std::shared_ptr<Connection> client) {
              auto link = std::make_shared<Link>();
              link->client = std::move(client);
              link->client->onMessage = [=](const Value& message) {
                  director().after(seconds, [=] { link->server->send(message); });
              };
              link->attempt = connectTo("127.0.0.1", serverPort, [=](std::shared_ptr<Connection> server) {
                  link->server = std::move(server);
                  link->server->onMessage = [=](const Value& message) {
                      director().after(seconds, [=] { link->client->send(message); });
                  };
              });
              links.push_back(link);
          })) {}
    ~SlowLine() {
        // A link's connections and its attempt to connect hold the link itself, so they are taken apart here.
        for (auto& link : links) {
            link->attempt.reset();
            for (const std::shared_ptr<Connection>& end : {link->client, link->server})
                if (end) end->close(), end->onMessage = {};
        }
    }
    int port() const { return listener->port(); }

private:
    struct Link {
        std::shared_ptr<Connection> client, server;
        std::shared_ptr<void> attempt;
    };
    std::vector<std::shared_ptr<Link>> links;
    std::shared_ptr<Listener> listener;
};

}  // namespace

// While the player taps, the main screen's fight also sends operations to the server every few seconds, and gets
// answers.
TEST_F(Waits, RepeatedTapsOnASlowConnectionPayOnce) {
    enterGame();
    pass(3);  // waits until the messages at the start have gone
    SlowLine line(game.server->port(), .5);
    g_client.status.gatePort = line.port();
    game.server->dropConnections();
    ASSERT_TRUE(until([] { return g_client.GetLoginStatus() == NET_OK && clua_checkConnectted(); }));
    give("mBasicInfo", "Gold", 10 * 280);
    give("mCardMgr", "Level", 700, 1001);
    tap("商城");
    for (int purchase = 1; purchase <= 10; ++purchase) {
        ASSERT_TRUE(driver.findWayTo({"one1"})) << screen();
        for (int taps = 0; taps < 8; ++taps) driver.tap("one1"), pass(.3);
        pass(2);
        EXPECT_EQ(basic().Gold, (10 - purchase) * 280);
    }
}

// Sends every operation without arguments. The server refuses most of them, but a refusal is an answer, too, and must
// remove the overlay.
TEST_F(Waits, EveryOperationEndsItsWaitInBothGames) {
    for (bool puzzle : {false, true}) {
        puzzle ? enterPuzzle() : enterGame();
        for (const Records* records : game.server->player(g_client.GetPlayerId())->units)
            for (int code = cGetMessageCode("init"); messageName(code) != "nil"; ++code) {
                const std::string& operation = messageName(code);
                // The server also calls `getOfflineReward` by itself, and sends no answer if the player has earned
                // nothing.
                if (!answerTo(records->name.system, code) || operation == "getOfflineReward") continue;
                ShowNetWorking();
                g_client.player->sendWorldDirect(Packet().write(records->name.system, code, 0));
                EXPECT_TRUE(until([] { return !NetWorkingNode; }, 1)) << records->name.object << " " << operation;
            }
    }
}

TEST_F(Waits, AWaitEndsEvenIfNoAnswerComes) {
    enterGame();
    const std::function<void()> losses[]{
        [&] { GetBasicInfo().JustCheckNet(), game.server->dropConnections(); },
        [&] { GetBasicInfo().JustCheckNet(), game.server->stop(), game.server->start(); },
        // The client sends an operation that the server can't read.
        [] { ShowNetWorking(), g_client.player->sendWorldDirect(Packet().write(SYS_ACTIVITY, 0, 0)); },
    };
    for (size_t loss = 0; loss < std::size(losses); ++loss) {
        losses[loss]();
        EXPECT_TRUE(NetWorkingNode);
        EXPECT_TRUE(until([] { return !NetWorkingNode; })) << loss;
    }
}
