// Strangers are connections whose players haven't logged in. They must not be able to disturb the server and its
// players.
#include <arpa/inet.h>
#include <unistd.h>

#include <filesystem>

#include "app/driver.h"
#include "host/device.h"
#include "host/digest.h"
#include "host/http.h"
#include "host/main_thread.h"
#include "login/verify_code.h"
#include "login/version_check.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "runtime/openers.h"
#include "runtime/result_codes.h"
#include "server/gatekeeper.h"
#include "server/limits.h"
#include "server/player_profile.h"
#include "server/version_check.h"
#include "social/friend_record.h"
#include "tests/server/server_test.h"

namespace {
// A client that can send any message.
class Visitor {
public:
    explicit Visitor(const Server& server) {
        auto attempt = connectTo("127.0.0.1", server.port(), [this](std::shared_ptr<Connection> opened) {
            connection = std::move(opened);
            connection->onMessage = [this](const Value& message) { answers.push_back(at(message, 2)); };
            connection->onClosed = [this] { closed = true; };
        });
        finishBackgroundWork();
    }
    template <class... Values>
    void say(const std::string& message, const Values&... values) {
        connection->send({0, 0, 0, Value::array({cGetMessageCode(message), Value(values)...})});
    }
    // Sends a message. Returns the first value of the last answer, which usually is an error code.
    template <class... Values>
    int64_t ask(const std::string& message, const Values&... values) {
        answers.clear();
        say(message, values...);
        finishBackgroundWork();
        return answers.empty() ? -1 : integer(at(answers.back(), 2));
    }
    int64_t logIn(int kind, const std::string& device, const std::string& agent = "",
                  const std::string& password = "") {
        return ask("C_A_HandleClientLoginRequest", kind, 0, 0, 0, device, verifyCode(device), agent, password, 0, 2, "",
                   1, 0);
    }
    // Logs in as a guest, through all steps. Returns the session's number.
    int64_t enter(const std::string& device) {
        EXPECT_EQ(logIn(LOGIN_TYPE_GUEST, device), ERROR_NONE);
        const int64_t session = integer(at(answers.back(), 3)), player = integer(at(answers.back(), 5));
        EXPECT_EQ(ask("C_G_HandleClientLoginGate", session, player), ERROR_NONE);
        EXPECT_EQ(ask("C_W_HandleClientLoginPlayer", session, player, 0, "", "", "", 0), ERROR_NONE);
        return session;
    }

    std::shared_ptr<Connection> connection;
    std::vector<Value> answers;
    bool closed = false;
};

void guess(Visitor& thief, const std::string& agent) {
    thief.say("C_A_HandleClientLoginRequest", LOGIN_TYPE_ACCPASS, 0, 0, 0, "other", verifyCode("other"), agent, "guess",
              0, 2, "", 1, 0);
}

class StrangersTest : public ServerTest {
protected:
    StrangersTest() { EXPECT_TRUE(server->start()); }
    void pass(int64_t seconds) {
        hostClock.advance(double(seconds));
        server->step();
        finishBackgroundWork();
    }
};
}  // namespace

TEST_F(StrangersTest, OnlyPlayersCanSendLongMessages) {
    Visitor stranger(*server), guest(*server), glutton(*server);
    const std::string letters(STRANGERS_MESSAGE, 'x');
    stranger.ask("C_P_HandlePlayerInfoEventRequest", letters);
    EXPECT_TRUE(stranger.closed);
    guest.enter("guest");
    guest.ask("C_P_HandlePlayerInfoEventRequest", letters);
    EXPECT_FALSE(guest.closed);
    // A list of 200,000 empty lists is a small message, but takes much memory once the server has read it.
    glutton.enter("glutton");
    glutton.ask("C_P_HandlePlayerInfoEventRequest", Value(200000, Value::array()));
    EXPECT_TRUE(glutton.closed);
}

TEST_F(StrangersTest, TheLoginsLastMessageOpensTheGame) {
    Visitor guest(*server);
    guest.enter("guest");
    guest.ask("C_P_RequestPlayerData", server->lastPlayer());
    EXPECT_GT(guest.answers.size(), 20u);
    EXPECT_EQ(at(guest.answers.back(), 1), cGetMessageCode("P_C_RequestPlayerDataResp"))
        << "the reward for the time away would come too late to be shown";
}

TEST_F(StrangersTest, NicknamesFollowTheRulesForNames) {
    Visitor player(*server);
    const int64_t session = player.enter("player"), id = server->lastPlayer();
    auto shown = [&](const std::string& nickname) {
        EXPECT_EQ(player.ask("C_W_HandleClientLoginPlayer", session, id, 0, nickname, "http://face", "1", 0), 0);
        return server->player(id)->notes.read<OutsideNotes>().profile.nickname;
    };
    EXPECT_EQ(shown("小明😀"), "小明");
    EXPECT_EQ(shown("😀"), "玩家" + std::to_string(id));
    server->player(id)->base->playerName = "孟尝君";
    EXPECT_EQ(shown("😀"), "孟尝君");
    server->standIn("甲乙丙");
    EXPECT_EQ(shown("甲乙丙"), "孟尝君") << "the name belongs to another player";
}

TEST_F(StrangersTest, ConnectionsThatDoNotLogInAreClosed) {
    Visitor silent(*server), asked(*server), player(*server);
    player.enter("player");
    EXPECT_EQ(asked.logIn(LOGIN_TYPE_WECHAT, "player", "outside"), ERROR_LOGIN_VERIFY_3RD_BIND);
    pass(LOGIN_SECONDS + 1);
    EXPECT_TRUE(silent.closed);
    EXPECT_FALSE(asked.closed);
    pass(BINDING_SECONDS);
    EXPECT_TRUE(asked.closed);
    EXPECT_FALSE(player.closed);

    std::vector<std::unique_ptr<Visitor>> crowd;
    for (size_t n = 0; n < MOST_STRANGERS + 10; ++n) crowd.push_back(std::make_unique<Visitor>(*server));
    pass(1);
    EXPECT_TRUE(crowd[0]->closed);
    EXPECT_FALSE(crowd.back()->closed);
    EXPECT_FALSE(player.closed);
}

// The gate is an early step of the login. Connections that stop after it must be closed. Otherwise they could pile up,
// and each message to all players would be sent to all of them.
TEST_F(StrangersTest, ConnectionsThatOnlyPassTheGateAreClosed) {
    Visitor player(*server), second(*server);
    const int64_t session = player.enter("player");
    EXPECT_EQ(second.ask("C_G_HandleClientLoginGate", session, server->lastPlayer()), ERROR_NONE);
    pass(LOGIN_SECONDS + 1);
    EXPECT_TRUE(second.closed);
    EXPECT_FALSE(player.closed);
}

// A login on a second client must end the first client. Otherwise both would log in again and again and throw each
// other out.
TEST_F(StrangersTest, ASecondClientWithTheSameDeviceEndsTheFirst) {
    Visitor first(*server), copy(*server);
    first.enter("device");
    copy.enter("device");
    EXPECT_TRUE(first.closed);
    EXPECT_EQ(at(first.answers.back(), 1), cGetMessageCode("G_C_HandleClientKickWeChatResp"));
}

TEST_F(StrangersTest, PlayersWithoutANameAreDeletedAfterAWeek) {
    std::map<std::string, int64_t> ids;
    for (const char* device : {"passer-by", "named", "beginner", "friend", "stays", "newest"}) {
        Visitor(*server).enter(device);
        ids[device] = server->lastPlayer();
    }
    ASSERT_TRUE(server->takeName(ids["named"], "孟尝君"));
    server->player(ids["beginner"])->basic->RookieStep = 1;
    server->player(ids["friend"])->friends.add({ids["named"]});
    Visitor stays(*server);
    stays.enter("stays");
    auto days = [&](int64_t count) {
        pass(count * 86400);
        for (size_t n = 0; n < ids.size(); ++n) pass(1);
    };
    days(6);
    EXPECT_TRUE(server->player(ids["passer-by"]));
    days(2);
    EXPECT_FALSE(server->player(ids["passer-by"]));
    for (const char* device : {"named", "beginner", "friend", "stays", "newest"})
        EXPECT_TRUE(server->player(ids[device])) << device;
    Visitor(*server).enter("passer-by");
    EXPECT_GT(server->lastPlayer(), ids["newest"]) << "the new player doesn't get the deleted player's id";
}

// Match-3 players who never chose a name are deleted, too, although they have simulated friends from the start.
TEST_F(StrangersTest, MatchThreePlayersWithoutANameAreDeletedToo) {
    server = std::make_unique<Server>(ServerConfig{.puzzle = true});
    ASSERT_TRUE(server->start());
    std::vector<int64_t> ids;
    for (const char* device : {"passer-by", "newest"}) {
        Visitor(*server).enter(device);
        ids.push_back(server->lastPlayer());
    }
    ASSERT_FALSE(server->player(ids[0])->friends.all().empty());
    for (int64_t seconds : {8 * 86400, 1, 1}) pass(seconds);
    EXPECT_FALSE(server->player(ids[0]));
    EXPECT_TRUE(server->player(ids[1]));
}

// The same device logs in again while its first login is between two steps. The first connection must still be able to
// enter the game, and its player, who has no name yet, may not be deleted.
TEST_F(StrangersTest, ANamelessPlayerIsNotDeletedBetweenTheGateAndTheWorld) {
    Visitor(*server).enter("returning");
    const int64_t player = server->lastPlayer();
    Visitor(*server).enter("newest");
    hostClock.advance(8 * 86400);
    Visitor first(*server), second(*server);
    first.logIn(LOGIN_TYPE_GUEST, "returning");
    const int64_t session = integer(at(first.answers.back(), 3));
    ASSERT_EQ(first.ask("C_G_HandleClientLoginGate", session, player), ERROR_NONE);
    second.logIn(LOGIN_TYPE_GUEST, "returning");
    for (int n = 0; n < 4; ++n) pass(1);
    EXPECT_EQ(first.ask("C_W_HandleClientLoginPlayer", session, player, 0, "", "", "", 0), ERROR_NONE);
    first.ask("C_P_RequestPlayerData", player);
    EXPECT_GT(first.answers.size(), 20u);
}

// Connections open and close while the server is busy, so the server hears of all of them at once.
TEST_F(StrangersTest, ConnectionsThatCloseAtOnceDoNoHarm) {
    const sockaddr_in address{AF_INET, htons(uint16_t(server->port())), {htonl(INADDR_LOOPBACK)}, {}};
    for (size_t n = 0; n < MOST_STRANGERS + 60; ++n) {
        const int stranger = socket(AF_INET, SOCK_STREAM, 0);
        ASSERT_EQ(connect(stranger, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        shutdown(stranger, SHUT_WR);
        char none;
        EXPECT_EQ(recv(stranger, &none, 1, 0), 0);
        close(stranger);
    }
    finishBackgroundWork();
    Visitor(*server).enter("player");
}

TEST_F(StrangersTest, SessionsCanNotBeGuessed) {
    Visitor player(*server), back(*server), guesser(*server);
    const int64_t session = player.enter("player");
    for (int guess = 1; guess <= WRONG_SESSIONS; ++guess) {
        EXPECT_FALSE(guesser.closed);
        guesser.ask("C_G_HandleClientReconnectGate", session + guess);
    }
    EXPECT_TRUE(guesser.closed);
    EXPECT_FALSE(player.closed);
    back.ask("C_G_HandleClientReconnectGate", session);
    EXPECT_TRUE(player.closed);
    EXPECT_FALSE(back.closed);
}

// The server keeps only some absent players in memory. That must not cost a player an answer whose connection has just
// broken.
TEST_F(StrangersTest, ALostAnswerWaitsForItsPlayer) {
    Visitor before(*server), back(*server);
    const int64_t session = before.enter("device"), id = server->lastPlayer();
    before.ask("C_P_HandlePlayerInfoEventRequest", id, false, Value{SYS_BASIC, cGetMessageCode("checkNet"), 0});
    ASSERT_EQ(before.answers.size(), 1u);
    before.connection->close();
    finishBackgroundWork();
    for (int n = 0; n < 40; ++n) server->standIn("客人" + std::to_string(n));
    pass(1);
    back.ask("C_G_HandleClientReconnectGate", session, 0);
    EXPECT_EQ(back.answers.at(0), before.answers[0]);
}

// A client identifies itself to each server by another id, which only that server can read.
TEST_F(StrangersTest, ASealedIdWorksForOneServerAndOneLogin) {
    const std::string key = keysOf(*server).open(), id = idAt(key, "device");
    Visitor before(*server), now(*server), thief(*server);
    before.enter("device");
    const int64_t player = server->lastPlayer();

    ASSERT_EQ(now.ask("C_A_HandleClientChallenge"), 0);
    const Value login{at(now.answers.back(), 2), id, LOGIN_TYPE_GUEST, "", 0};
    const std::string sealed = sealFor(key, login.dump());
    EXPECT_EQ(now.logIn(LOGIN_TYPE_WECHAT, sealed, "thief"), LUMEX_PARA_ERROR);
    EXPECT_EQ(now.logIn(LOGIN_TYPE_GUEST, sealed), ERROR_NONE);
    EXPECT_EQ(at(now.answers.back(), 5), player) << "this guest has played under the old id";
    EXPECT_EQ(server->onlyGuest(), id);

    EXPECT_EQ(now.logIn(LOGIN_TYPE_GUEST, sealed), LUMEX_PARA_ERROR) << "its messages could be used again, too";
    thief.ask("C_A_HandleClientChallenge");
    EXPECT_EQ(thief.logIn(LOGIN_TYPE_GUEST, sealed), LUMEX_PARA_ERROR) << "an overheard id can't be used again";
    const std::string other = ServerKeys(ServerKeys::newSecret()).open();
    EXPECT_NE(idAt(other, "device"), id);
}

namespace {
// A hostile server. It names another server's key, and passes the messages of the games that join it on to that server.
class ServerInBetween {
public:
    explicit ServerInBetween(Server& truth) : truth(truth) {
        EXPECT_TRUE(own.start());
        listener = listenOn("127.0.0.1", 0, [this](std::shared_ptr<Connection> opened) { join(std::move(opened)); });
        const Value self{{"isNew", true},
                         {"status", 1},
                         {"uuid", 1},
                         {"1", ""},
                         {"2", "here"},
                         {"3", "127.0.0.1"},
                         {"4", std::to_string(listener->port())},
                         {"5", 1}};
        publishVersionCheck(own, {{"serverKey", keysOf(truth).open()}, {"serverList", Value::array({self}).dump()}});
    }

    // Sends a message to the true server as if the game had sent it. Returns the number of answers.
    size_t act(const Value& message) {
        const size_t before = fromTruth.size();
        away->send(message);
        finishBackgroundWork();
        return fromTruth.size() - before;
    }

    Server own;
    std::shared_ptr<Connection> game, away;  // the connections to the game and to the true server
    std::vector<Value> fromGame, fromTruth;
    Value session;         // the login's uid
    bool replays = false;  // answers new connections itself, with what the true server has answered before

private:
    void join(std::shared_ptr<Connection> opened) {
        game = std::move(opened);
        away.reset();
        game->onMessage = [this](const Value& message) {
            fromGame.push_back(message);
            if (away) away->send(message);
            if (!replays) return;
            for (const Value& answer : std::exchange(answers[at(at(message, 4), 1)], {})) game->send(answer);
        };
        if (replays) return;
        attempt = connectTo("127.0.0.1", truth.port(), [this, before = fromGame.size()](auto connected) {
            away = std::move(connected);
            away->onMessage = [this](const Value& message) { passBack(message); };
            for (size_t n = before; n < fromGame.size(); ++n) away->send(fromGame[n]);
        });
    }
    void passBack(Value message) {
        fromTruth.push_back(message);
        if (at(at(message, 2), 1) == cGetMessageCode("A_C_ClientLoginResp")) {
            session = at(at(message, 2), 3);
            for (Value& value : message[1])
                if (value == truth.port()) value = listener->port();
        }
        answers[at(at(fromGame.back(), 4), 1)].push_back(message);
        game->send(message);
    }

    Server& truth;
    std::shared_ptr<Listener> listener;
    std::shared_ptr<void> attempt;
    std::map<Value, std::vector<Value>> answers;  // by the number of the game's message before them
};
}  // namespace

TEST(ServerInBetween, CanNeitherActForThePlayerNorChangeWhatTheyAreTold) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    Server truth;
    ASSERT_TRUE(truth.start());
    {
        ServerInBetween between(truth);
        Game game({.data = folder.string(), .server = between.own.web.url(), .time = 1715745600});
        Driver driver(game);
        for (const char* button : {"开始游戏", "进入游戏"})
            ASSERT_TRUE(driver.until(button) && driver.tap(button)) << button;
        ASSERT_TRUE(driver.until("挂机")) << "it may pass everything on as it is";

        const int64_t player = truth.lastPlayer();
        const auto held = std::exchange(between.away, nullptr);  // the game's next message doesn't arrive
        GetBasicInfo().JustCheckNet();
        finishBackgroundWork();
        between.away = held;
        const Value next = between.fromGame.back();
        for (size_t part = 0; part < next.size(); ++part) {
            Value changed = next;
            if (part == 3) changed[part][3][1] = cGetMessageCode("sendEnterForegroundTime");
            else if (part == 5) changed = {next[0], next[1], next[2], next[3]};
            else changed[part] = integer(next[part]) + 1;
            EXPECT_EQ(between.act(changed), 0u) << part;
        }
        EXPECT_GT(between.act(next), 0u) << "only the game's own message counts";
        EXPECT_EQ(between.act(next), 0u) << "and only once";
        Visitor thief(truth);
        EXPECT_NE(thief.ask("C_G_HandleClientLoginGate", between.session, player), ERROR_NONE);
        thief.ask("C_G_HandleClientReconnectGate", between.session, 0);
        EXPECT_EQ(thief.answers.size(), 1u) << "the player's data";

        truth.give(player, "mBasicInfo", "Gold", 777);
        driver.pass(1);
        EXPECT_EQ(GetBasicInfo().unit.Gold, 777);
        for (const Value& message : between.fromTruth) {
            if (at(at(message, 2), 1) != cGetMessageCode("P_C_HandlePlayerInfoEventResp")) continue;
            between.game->send(message);
            between.game->send({0, at(message, 2)});
        }
        driver.pass(1);
        EXPECT_EQ(GetBasicInfo().unit.Gold, 777) << "earlier records don't come back";

        openScreen("RechargeOrBuyMontyCard", {"3"});
        ASSERT_TRUE(driver.tap("pay")) << driver.trouble;
        driver.pass(1);
        EXPECT_GT(GetBasicInfo().unit.Gold, 777) << "the purchase is paid out";
        for (const Value& message : between.fromGame)
            EXPECT_EQ(message.dump().find(g_client.status.deviceUUIDNew), std::string::npos)
                << "whoever reads this id can log in as the player";

        const std::string key = keysOf(between.own).open();
        LuaDownloadVerionInfoResp({{"serverKey", key}});
        EXPECT_EQ(g_client.status.deviceUUIDNew, idAt(key, device().id))
            << "a late answer with its own key doesn't get it the id for the true server";

        between.replays = true;
        game.reopen(1);
        ASSERT_TRUE(driver.until("开始游戏") && driver.tap("开始游戏"));
        driver.pass(5);
        EXPECT_EQ(g_client.GetLoginStatus(), NET_CHECK_DATA) << "an earlier login's messages don't open the game again";
    }
    std::filesystem::remove_all(folder);
}

// A connection can have one password checked at a time. Players don't wait for that, and many guessers don't keep the
// account's owner out.
TEST_F(StrangersTest, PasswordsAreCheckedWithoutDelayingPlayers) {
    const std::string agent = getUUIDString("name");
    Visitor owner(*server), thief(*server);
    const auto enrol = [&] {
        return owner.ask("C_A_HandleClientRegisterRequest", LOGIN_TYPE_ACCPASS, 0, 0, 0, "device", verifyCode("device"),
                         agent, "name", "secret");
    };
    EXPECT_EQ(enrol(), ERROR_NONE);
    EXPECT_EQ(enrol(), LUMEX_ACCOUNT_EXIST);
    EXPECT_EQ(thief.logIn(LOGIN_TYPE_ACCPASS, "other", agent, "guess"), LUMEX_PWD_ERROR);
    EXPECT_EQ(owner.logIn(LOGIN_TYPE_ACCPASS, "device", agent, "secret"), ERROR_NONE);

    thief.answers.clear();
    for (int n = 0; n < 3; ++n) guess(thief, agent);
    finishBackgroundWork();
    ASSERT_EQ(thief.answers.size(), 3u);
    EXPECT_EQ(at(thief.answers[0], 2), LUMEX_SYSTEM_BUSY);
    EXPECT_EQ(at(thief.answers[2], 2), LUMEX_PWD_ERROR);

    std::deque<Visitor> crowd;
    for (int n = 0; n < 17; ++n) guess(crowd.emplace_back(*server), agent);
    EXPECT_EQ(owner.logIn(LOGIN_TYPE_ACCPASS, "device", agent, "secret"), ERROR_NONE);
}

TEST_F(StrangersTest, GuessesForOneAccountWaitBehindEachOther) {
    Passwords passwords;
    std::vector<std::string> answered;
    size_t givenUp = 0;
    passwords.hash("secret", [](const std::string&) {});  // keeps the passwords' thread busy until all others wait
    auto guess = [&](const std::string& account) {
        passwords.verify(account, "", "guess", [&, account](std::optional<bool> right) {
            if (right) answered.push_back(account);
            else ++givenUp;
        });
    };
    for (size_t n = 0; n < PASSWORDS_WAITING + 10; ++n) guess("attacked");
    guess("other");
    finishBackgroundWork();
    EXPECT_GE(answered.size(), PASSWORDS_WAITING - 1);
    EXPECT_LE(std::ranges::find(answered, "other") - answered.begin(), 1);
    EXPECT_GE(givenUp, 10u);
}

TEST_F(StrangersTest, ManyLoginsReplaceOnlyUnusedOnes) {
    Logins logins;
    auto logIn = [&](const std::string& device) {
        auto login = std::make_shared<Login>(Login{.player = 1, .device = device});
        return std::pair(logins.add(login), login);
    };
    auto [first, playing] = logIn("played on");
    playing->playing = true;
    const int64_t other = logIn("other").first;
    for (int n = 0; n < 100; ++n) logIn(std::to_string(n));
    EXPECT_EQ(logins.find(first), playing);
    EXPECT_FALSE(logins.find(other));
    logIn("played on");
    EXPECT_FALSE(logins.find(first)) << "the device has a newer login";
}

TEST_F(StrangersTest, TheLogHasALimit) {
    std::vector<std::string> lines;
    const auto log = boundedLog([&](const std::string& line) { lines.push_back(line); });
    for (int n = 0; n < 10000; ++n) log(std::string(10000, 'x'));
    EXPECT_EQ(lines.size(), size_t(LOG_LINES_AT_ONCE));
    EXPECT_EQ(lines.back().size(), LOG_LINE_BYTES);
    hostClock.advance(60);
    log("news");
    EXPECT_EQ(lines[lines.size() - 2], "(9700 lines are left out)");
    EXPECT_EQ(lines.back(), "news");
}

TEST(Strangers, AFullDiskRefusesNewGuestsWithAReasonAndLetsOthersIn) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    std::filesystem::create_directories(folder);
    hostClock.set(1715745600);
    {
        Server server({.world = folder / "world.db"});
        ASSERT_TRUE(server.start());
        Visitor known(server), guest(server);
        known.enter("known");
        const FullDisk full;
        EXPECT_EQ(guest.logIn(LOGIN_TYPE_GUEST, "new"), LUMEX_SYSTEM_BUSY);
        known.ask("C_P_RequestPlayerData", server.lastPlayer());
        ASSERT_GT(known.answers.size(), 20u);
        EXPECT_EQ(at(known.answers.back(), 1), cGetMessageCode("P_C_RequestPlayerDataResp"));
    }
    hostClock.release();
    std::filesystem::remove_all(folder);
}

// Only a few chat lines are sent in a second, first those of players who haven't been heard for the longest time. The
// others wait for their turn.
TEST_F(StrangersTest, ChatLinesOfACrowdAreSentInTurns) {
    std::deque<Visitor> crowd;
    std::vector<int64_t> players;
    auto speak = [&](size_t who) {
        crowd[who].say("C_P_HandlePlayerInfoEventRequest", players[who], true,
                       Value{SYS_MESSAGESMGR, cGetMessageCode("sendMsgToWorld"), 1, {{"msgContent", "你好"}}});
    };
    auto heard = [&] {
        size_t lines = 0;
        for (const Value& answer : crowd[0].answers) lines += answer.dump().find("senderName") != std::string::npos;
        crowd[0].answers.clear();
        return lines;
    };
    for (const char* name : {"甲", "乙", "丙", "丁", "戊"}) {
        crowd.emplace_back(*server).enter(name);
        players.push_back(server->lastPlayer());
        server->give(players.back(), "mPlayerBase", "playerName", name);
    }
    finishBackgroundWork();
    heard();
    for (size_t who = 0; who < 5; ++who) speak(who);
    finishBackgroundWork();
    EXPECT_EQ(heard(), size_t(WORLD_LINES_A_SECOND));
    pass(1);
    EXPECT_EQ(heard(), 5 - size_t(WORLD_LINES_A_SECOND));
}

// Neither silent connections nor endless headers keep others from the version check.
TEST_F(StrangersTest, SilentClientsDoNotBlockTheWebService) {
    const int port = std::atoi(server->web.url().substr(server->web.url().rfind(':') + 1).c_str());
    const sockaddr_in address{AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
    std::vector<int> silent;
    for (size_t n = 0; n < WEB_CONNECTIONS + 10; ++n) {
        silent.push_back(socket(AF_INET, SOCK_STREAM, 0));
        ASSERT_EQ(connect(silent.back(), reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    const std::string line = "a: " + std::string(1000, 'x') + "\r\n";
    ssize_t sent = send(silent.back(), "GET / HTTP/1.1\r\n", 16, MSG_NOSIGNAL);
    for (int n = 0; n < 10000 && sent > 0; ++n) sent = send(silent.back(), line.data(), line.size(), MSG_NOSIGNAL);
    EXPECT_LT(sent, 0) << "ten megabytes of headers were taken";

    int status = 0;
    httpSend({.url = server->web.url() + VERSION_CHECK_PATH + "?a=b", .seconds = 1},
             [&](const HttpAnswer& answer) { status = answer.status; });
    finishBackgroundWork();
    EXPECT_EQ(status, 200);
    for (int one : silent) close(one);
}
