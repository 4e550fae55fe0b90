// Tests logins, and how they are restored when the server or the connection is lost.
#include "login/login.h"
#include "home/hangup_mgr.h"
#include "host/clock.h"
#include "host/desktop.h"
#include "host/digest.h"
#include "host/log.h"
#include "host/main_thread.h"
#include "host/payment.h"
#include "items/equipment/item_mgr.h"
#include "login/reconnect.h"
#include "login/verify_code.h"
#include "net/channels.h"
#include "net/connection.h"
#include "net/network_wait.h"
#include "server/server.h"
#include "social/social_mgr.h"
#include "tests/game_test.h"
#include "ui/confirm.h"

namespace {
// Calls `act` when the client sends `message` to the server for the first time.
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

constexpr const char* LOGIN[] = {"C_A_HandleClientLoginRequest", "C_G_HandleClientLoginGate",
                                 "C_W_HandleClientLoginPlayer", "C_P_RequestPlayerData"};

// A second device that logs in with the same account. It sends plain messages.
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

TEST_F(GameTest, LosingTheServerDuringALoginReturnsToTheLoginScreen) {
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

TEST_F(GameTest, ALoginEndsIfTheServerNeverAnswers) {
    std::vector<std::shared_ptr<Connection>> unheard;
    auto deaf =
        listenOn("127.0.0.1", 0, [&](std::shared_ptr<Connection> connection) { unheard.push_back(connection); });
    SetAccountAddr("127.0.0.1", deaf->port());
    tap("开始游戏");
    pass(14);
    EXPECT_EQ(g_client.GetLoginStatus(), NET_ACCOUNT);
    EXPECT_TRUE(until(idle, 3));
    EXPECT_TRUE(sees("开始游戏")) << screen();
}

TEST_F(GameTest, TheGameContinuesAfterEveryLostConnection) {
    enterGame();
    int64_t player = g_client.GetPlayerId();
    game.server->dropConnections();
    pass(0.1);
    EXPECT_TRUE(playing()) << "the client reconnects at once after a short interruption";
    std::vector<const char*> steps{"C_G_HandleClientReconnectGate"};
    steps.insert(steps.end(), std::begin(LOGIN), std::end(LOGIN));
    for (const char* message : steps) {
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

TEST_F(GameTest, ALoginOnAnotherDeviceDisconnectsThisOneForGood) {
    const std::string agent = getUUIDString("liubei"), uuid = "another device";
    AccountRegister("liubei", "peach garden");
    pass(0.1);
    EXPECT_FALSE(clua_checkConnectted()) << "the server would soon close the connection, which would reset the dialog";
    startLogin(LOGIN_TYPE_ACCPASS, agent, "wrong");
    EXPECT_TRUE(until([] { return g_client.GetLoginStatus() == NET_NONE; }, 5));
    startLogin(LOGIN_TYPE_ACCPASS, agent, "peach garden");
    ASSERT_TRUE(until(playing));

    OtherDevice other(game.server->port());
    ASSERT_TRUE(until([&] { return bool(other.connection); }));
    other.send("C_A_HandleClientLoginRequest",
               {LOGIN_TYPE_ACCPASS, 0, 0, 0, uuid, verifyCode(uuid), agent, "peach garden", 0, OSTYPE_IOS, "", 1, 0});
    ASSERT_TRUE(until([&] { return other.answers.size() == 1; }));
    Value login = other.answers[0];
    ASSERT_EQ(login[1], 0);
    EXPECT_EQ(login[4], g_client.GetPlayerId());
    other.send("C_G_HandleClientLoginGate", {login[2], login[4]});
    other.send("C_W_HandleClientLoginPlayer", {login[2], login[4], 0, "", "", "", 0});
    pass(60);
    EXPECT_FALSE(clua_checkConnectted()) << "the two devices would log each other out again and again";
    EXPECT_TRUE(other.connection);
}

TEST_F(GameTest, AGuestsRecordMovesToTheAccountIfThePlayerAgrees) {
    enterGame();
    int64_t guest = g_client.GetPlayerId();
    for (auto [answer, moved] : {std::pair{ERROR_LOGIN_VERIFY_3RD_DENY, false}, {ERROR_LOGIN_VERIFY_3RD_BIND, true}}) {
        NewPlayer();
        startLogin(LOGIN_TYPE_WECHAT, moved ? "second" : "first");
        pass(20);
        EXPECT_EQ(g_client.GetLoginStatus(), NET_ACCOUNT) << "the login waits for the player's answer";
        if (moved) game.server->dropConnections(), pass(0.1);
        WeChatLoginAccount(answer);
        ASSERT_TRUE(until(playing));
        EXPECT_EQ(g_client.GetPlayerId() == guest, moved);
    }
}

TEST_F(GameTest, TheServerCanSendAllDataAgain) {
    enterGame();
    GetBasicInfo().unit.Gold = 999999;
    game.server->resetData(g_client.GetPlayerId());
    pass(0.1);
    EXPECT_EQ(basic().Gold, 0);
    EXPECT_EQ(basic().MaxWorkCard, 3);
}

TEST_F(GameTest, MissedChangesArriveWithTheNextConnection) {
    enterGame();
    // The client still has a friend and an item that the server deleted before it restarted. The server doesn't know
    // that.
    GetSocialMgr().addUnit({.FriendId = 20000002});
    GetItemMgr().addUnit({.UUID = 900001});
    game.server->dropConnections();
    give("mBasicInfo", "Gold", 7);
    EXPECT_TRUE(playing());
    EXPECT_EQ(basic().Gold, 7);
    EXPECT_FALSE(GetSocialMgr().getUnit(20000002) || GetItemMgr().getUnit(900001));
}

TEST_F(GameTest, AReconnectionBringsALostAnswerOnce) {
    enterGame();
    give("mBasicInfo", "Gold", 100000);
    int answers = 0;
    AddWorkCardCountCallback.fill(*SMGui01_Table->gameLayer, [&] { ++answers; });
    const auto reconnect = [&] {
        DisconnectServer();
        g_client.OnDisconnect();
        g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
        ASSERT_TRUE(until(playing));
        pass(0.1);
    };
    GetBasicInfo().AddWorkCardCount();
    pass(0.1);
    GetBasicInfo().AddWorkCardCount();
    for (const char* lost : {"the second answer", "nothing"}) {
        reconnect();
        EXPECT_EQ(answers, 2) << "lost: " << lost;
        EXPECT_EQ(basic().MaxWorkCard, 5);
    }
    game.server->stop();
    game.server->start();
    reconnect();
    GetBasicInfo().AddWorkCardCount();
    reconnect();
    EXPECT_EQ(answers, 3) << "the first answer of a restarted server";
}

TEST_F(GameTest, AReconnectionRemovesItemsThatALostAnswerRemoved) {
    enterGame();
    give("mItemMgr", "DataID", 10012101, 900001);
    ASSERT_TRUE(GetItemMgr().getUnit(900001));
    GetItemMgr().sendServer("decompose", Value::array({900001}));
    DisconnectServer();
    g_client.OnDisconnect();
    g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
    ASSERT_TRUE(until(playing));
    pass(0.1);
    EXPECT_FALSE(GetItemMgr().getUnit(900001))
        << "the server would refuse to decompose any list that contains this item";
}

TEST_F(GameTest, FailedStepsAreRepeatedAfterAPause) {
    enterGame();
    DISPATCH_NET(0, {cGetMessageCode("W_C_PlayerLoginResp"), -5});
    EXPECT_EQ(g_client.status.reconnectWaitTime, 15);
    pass(14);
    EXPECT_FALSE(playing());
    EXPECT_TRUE(until(playing, 2));

    int attempts = 0;
    auto rude = listenOn("127.0.0.1", 0, [&](std::shared_ptr<Connection>) { ++attempts; });
    g_client.status.gatePort = rude->port();
    game.server->dropConnections();
    pass(20);
    EXPECT_EQ(attempts, 2) << "the number of attempts at a gate that closes every connection";
}

TEST_F(GameTest, AKickedPlayerCanOnlyLeaveTheGame) {
    enterGame();
    game.server->kick(g_client.GetPlayerId());
    pass(30);
    ShowJustTip("另一条提示");
    ShowNetWorking();
    pass(2);
    EXPECT_TRUE(sees("账号在别的设备上登录")) << screen();
    EXPECT_FALSE(CheckNetConnected(true) || clua_checkConnectting());
    tap("确定");
    EXPECT_TRUE(exitWanted);
}

TEST_F(GameTest, ANewVersionEndsTheGameAndANoticeDoesNot) {
    enterGame();
    game.server->announce("return {msg={{'群英来朝',1}}}");
    until("群英来朝", 60);
    game.server->announceVersion(1, 2);
    until("发现有版本更新", 1);
    game.server->dropConnections();
    pass(20);
    EXPECT_FALSE(clua_checkConnectted());
    tap("确定");
    EXPECT_TRUE(exitWanted);
}

TEST_F(GameTest, AnActionWaitsForTheConnectionUntilItsTimeIsUp) {
    enterGame();
    int replayed = 0, withoutServer = 0;
    const Replay action{[&] { replayed += isCheckNetAgainAndNetConnected; }, [&] { ++withoutServer; }};
    game.server->stop();
    pass(0.1);
    game.server->start();
    replayWhenConnected(5, action);
    pass(6);
    EXPECT_EQ(withoutServer, 1);
    ASSERT_TRUE(until(playing));
    pass(1);
    EXPECT_EQ(replayed, 0);

    g_client.DisconnectServer();
    EXPECT_FALSE(CheckNetConnected(true));
    replayWhenConnected(5, action);
    pass(1);
    EXPECT_EQ(replayed, 1);
}

TEST_F(GameTest, AnAbsenceOfMoreThanTwoHoursRequiresANewLogin) {
    enterGame();
    for (int away : {0, 7200, 7201}) {
        if (away) OnEnterBackground();
        hostClock.advance(away);
        OnEnterForeground();
        pass(1.5);
        EXPECT_EQ(sees("您已离开游戏太久"), away > 7200) << away;
        if (sees("离线收益")) tap("收下");
    }
    tap("确定");
    until("开始游戏");
    EXPECT_FALSE(g_client.IsInGame());
}

TEST_F(GameTest, TheGameMayBeMinimisedWhileItLoads) {
    auto player = std::exchange(g_client.player, nullptr);  // it is only created when everything is loaded
    EXPECT_NO_THROW(OnEnterBackground());
    EXPECT_NO_THROW(OnEnterForeground());
    g_client.player = std::move(player);
}

TEST_F(GameTest, AnAbsenceEndsNothingThatThePlayerHasBegun) {
    enterGame();
    auto isKept = [this] {
        OnEnterBackground();
        pass(0.5);
        hostClock.advance(7201);
        OnEnterForeground();
        pass(0.5);
        return !sees("您已离开游戏太久");
    };
    startPayment({.pocketMoney = [] { return int64_t(0); }}, [](auto&) {});
    EXPECT_TRUE(isKept());
    tap("取消");
    open("ChatLayer_init");
    EXPECT_TRUE(isKept());
    open("gui03_init");  // a fight against 镜中人
    until("镜中人");
    *getOfflineRewardCallback = {};  // the rewards for the absences before
    EXPECT_TRUE(isKept());
    EXPECT_FALSE(getOfflineRewardCallback->is_null()) << "the absence is paid at once, before the player does anything";
}

TEST_F(GameTest, TheChannelFollowsFromThePackage) {
    Device phone = device();
    for (auto [package, ios, name] : {std::tuple{packageOf(CHANNEL_PACKAGE_YYB), false, "应用宝"},
                                      {packageOf(CHANNEL_PACKAGE_YYB), true, "未知渠道"},
                                      {"com.elsewhere", false, "未知渠道"}}) {
        phone.package = package;
        phone.ios = ios;
        setDevice(phone);
        EXPECT_EQ(GET_CHANNEL_NAME(), name);
    }
}
