// The way into the game, and back into it when the server or the connection goes.
#include "host/digest.h"
#include "host/main_thread.h"
#include "net/connection.h"
#include "net/login.h"
#include "net/verify_code.h"
#include "runtime/log.h"
#include "tests/game_test.h"

namespace {
// Runs `act` in the moment when the client sends this message for the first time.
struct WhenSent {
    WhenSent(const std::string& message, std::function<void()> act) {
        logDebug = true;
        logSink = [this, line = "send " + message, act](const std::string& logged) {
            if (happened || logged.find(line) == std::string::npos) return;
            happened = true;
            act();
        };
    }
    ~WhenSent() {
        logSink = nullptr;
        logDebug = false;
        EXPECT_TRUE(happened);
    }
    bool happened = false;
};

bool playing() { return g_client.IsInGame() && g_client.GetLoginStatus() == NET_OK && clua_checkConnectted(); }
bool idle() { return g_client.GetLoginStatus() == NET_NONE && !clua_checkConnectting() && !clua_checkConnectted(); }

constexpr const char* LOGIN[] = {"C_A_HandleClientLoginRequest", "C_G_HandleClientLoginGate", "C_W_HandleClientLoginPlayer",
                                 "C_P_RequestPlayerData"};

// The same account on a second device, as plain messages.
class OtherDevice {
public:
    explicit OtherDevice(int port) {
        attempt = connectTo("127.0.0.1", port, [this](std::shared_ptr<Connection> opened) {
            connection = std::move(opened);
            connection->onMessage = [this](const Value& message) { answers.push_back(at(message, 2)); };
        });
    }
    void send(const std::string& message, Value values) {
        values.insert(values.begin(), cGetMessageCode(message));
        connection->send({0, 0, 0, values});
    }
    std::shared_ptr<void> attempt;
    std::shared_ptr<Connection> connection;
    std::vector<Value> answers;
};
}  // namespace

TEST_F(GameTest, AServerThatGoesDuringTheLoginLeadsBackToTheStart) {
    for (const char* message : LOGIN) {
        SCOPED_TRACE(message);
        WhenSent gone(message, [&] { game.server->stop(); });
        tap("开始游戏");
        EXPECT_TRUE(until(idle)) << g_client.GetLoginStatus();
        EXPECT_TRUE(sees("开始游戏")) << screen();
        ASSERT_TRUE(game.server->start());
    }
    enterGame();
}

TEST_F(GameTest, AServerThatIsSilentIsGivenUp) {
    std::vector<std::shared_ptr<Connection>> unheard;
    auto deaf = listenOn("127.0.0.1", 0, [&](std::shared_ptr<Connection> connection) { unheard.push_back(connection); });
    SetAccountAddr("127.0.0.1", deaf->port());
    tap("开始游戏");
    pass(14);
    EXPECT_EQ(g_client.GetLoginStatus(), NET_ACCOUNT);
    EXPECT_TRUE(until(idle, 3));
    EXPECT_TRUE(sees("开始游戏")) << screen();
}

TEST_F(GameTest, PlayGoesOnAfterEveryLoss) {
    enterGame();
    int64_t player = g_client.GetPlayerId();
    game.server->dropConnections();
    pass(0.1);
    EXPECT_TRUE(playing()) << "a short loss is resumed at once";
    for (const char* message : LOGIN) {
        SCOPED_TRACE(message);
        WhenSent gone(message, [&] { game.server->stop(); });
        game.server->stop();
        game.server->start();
        ASSERT_TRUE(until([&] { return gone.happened; }));
        pass(5);
        game.server->start();
        EXPECT_TRUE(until(playing, 60)) << g_client.GetLoginStatus();
    }
    EXPECT_EQ(g_client.GetPlayerId(), player);
    give("mBasicInfo", "Gold", 7);
    EXPECT_EQ(basic().Gold, 7);
}

TEST_F(GameTest, AnotherDeviceTakesOverForGood) {
    const std::string agent = getUUIDString("liubei"), uuid = "another device";
    AccountRegister("liubei", "peach garden");
    pass(0.1);
    startLogin(LOGIN_TYPE_ACCPASS, agent, "wrong");
    EXPECT_TRUE(until([] { return g_client.GetLoginStatus() == NET_NONE; }, 5));
    startLogin(LOGIN_TYPE_ACCPASS, agent, "peach garden");
    ASSERT_TRUE(until(playing));

    OtherDevice other(game.server->port());
    ASSERT_TRUE(until([&] { return bool(other.connection); }));
    other.send("C_A_HandleClientLoginRequest", {LOGIN_TYPE_ACCPASS, 0, 0, 0, uuid, verifyCode(uuid), agent, "peach garden", 0,
                                                OSTYPE_IOS, "", 1, 0});
    ASSERT_TRUE(until([&] { return other.answers.size() == 1; }));
    Value login = other.answers[0];
    ASSERT_EQ(login[1], 0);
    EXPECT_EQ(login[4], g_client.GetPlayerId());
    other.send("C_G_HandleClientLoginGate", {login[2], login[4]});
    other.send("C_W_HandleClientLoginPlayer", {login[2], login[4], 0, "", "", "", 0});
    pass(60);
    EXPECT_FALSE(clua_checkConnectted()) << "two devices would throw each other out for ever";
    EXPECT_TRUE(other.connection);
}

TEST_F(GameTest, AGuestsRecordMovesToHisAccountIfHeAgrees) {
    enterGame();
    int64_t guest = g_client.GetPlayerId();
    for (auto [answer, moved] : {std::pair{ERROR_LOGIN_VERIFY_3RD_DENY, false}, {ERROR_LOGIN_VERIFY_3RD_BIND, true}}) {
        NewPlayer();
        startLogin(LOGIN_TYPE_WECHAT, moved ? "second" : "first");
        pass(20);
        EXPECT_EQ(g_client.GetLoginStatus(), NET_ACCOUNT) << "the question waits for its answer";
        SendAccountLoginRequest(LOGIN_TYPE_WECHAT, answer);
        ASSERT_TRUE(until(playing));
        EXPECT_EQ(g_client.GetPlayerId() == guest, moved);
    }
}

TEST_F(GameTest, TheServerSendsAllDataAnew) {
    enterGame();
    GetBasicInfo().unit.Gold = 999999;
    game.server->resetData(g_client.GetPlayerId());
    pass(0.1);
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_EQ(basic().MaxWorkCard, 3);
}
