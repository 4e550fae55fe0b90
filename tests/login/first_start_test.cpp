// Tests how a new player enters the game.
#include "home/town/town.h"
#include "net/connection.h"
#include "quests/guide/guide_switch.h"
#include "runtime/result_codes.h"
#include "server/server.h"
#include "tests/game_test.h"
#include "ui/scene.h"

TEST_F(GameTest, NewPlayerChoosesNameAndFaceThenPlays) {
    tap("开始游戏");
    until("进入游戏");
    driver.back();
    EXPECT_TRUE(sees("进入游戏")) << "the return key must not close this screen";
    tap("face5");
    tap("name");
    driver.type("常山赵云");
    tap("进入游戏");
    until("挂机");
    until("常山赵云");
    EXPECT_EQ(GetPlayerBase().GetFaceImage(), 9);
    EXPECT_GT(basic().RookieStep, 0);
    give("mBasicInfo", "Gold", 3280);
    EXPECT_EQ(basic().Gold, 3280);
}

TEST_F(GameTest, ANewPlayerIsToldThatTheNameIsTaken) {
    tap("开始游戏");
    until("进入游戏");
    ASSERT_EQ(other(SYS_PLAYER, "SetPlayerName", {"韩信"}), 0);
    tap("name");
    driver.type("韩信");
    tap("进入游戏");
    until("任务");
    until("“韩信”已有人使用", 1);
}

struct Naming : GameTest {
    // Breaks the connection before the answers to the last requests arrive. A server that restarts forgets them.
    void breakConnection(bool restarts) {
        DisconnectServer();
        g_client.OnDisconnect();
        pass(0.1);
        if (restarts) game.server->stop(), game.server->start();
        g_client.ErrorCallBack(ERROR_PHYSIC_NET_LOST);
    }
};

// How the connection breaks while a new player's name is on its way.
struct BrokenNaming {
    const char* name;
    bool arrives = false;  // the server gets the name, but its answer is lost
    bool restarts = false;
    bool isTaken = false;
};
struct NewPlayersName : Naming, testing::WithParamInterface<BrokenNaming> {};

TEST_P(NewPlayersName, IsNotLostWithTheConnection) {
    const BrokenNaming& broken = GetParam();
    tap("开始游戏");
    until("进入游戏");
    if (broken.isTaken) {
        ASSERT_EQ(other(SYS_PLAYER, "SetPlayerName", {"韩信"}), 0);
    }
    if (!broken.arrives) game.server->dropConnections();
    GetPlayerBase().sendFirstName("韩信", 9);
    breakConnection(broken.restarts);
    if (broken.isTaken) until("“韩信”已有人使用");
    pass(40);
    const ServerPlayer& player = *game.server->player(game.server->lastPlayer());
    EXPECT_EQ(player.base.read().playerName == "韩信", !broken.isTaken) << player.base.read().playerName;
    EXPECT_EQ(player.base.read().playerName, GetPlayerBase().GetPlayerName());
    EXPECT_EQ(player.base.read().faceImage, 9);
    EXPECT_FALSE(player.events.has(COOL_CHANGE_NAME)) << "the first change of name is still free";
}
INSTANTIATE_TEST_SUITE_P(Breaks, NewPlayersName,
                         testing::Values(BrokenNaming{"BeforeIt"}, BrokenNaming{"AfterIt", true},
                                         BrokenNaming{"WithTheServerBeforeIt", false, true},
                                         BrokenNaming{"WithTheServerAfterIt", true, true},
                                         BrokenNaming{"ATakenOneBeforeIt", false, true, true},
                                         BrokenNaming{"ATakenOneAfterIt", true, false, true}),
                         [](auto& broken) { return std::string(broken.param.name); });

TEST_F(Naming, LeadsIntoTheTownAlthoughTheAnswerIsLost) {
    startsInTown = true, newPlayersSkipGuide = false;
    tap("开始游戏");
    until("进入游戏");
    tap("name");
    driver.type("韩信");
    GetPlayerBase().sendSetPlayerName("韩信", 9);
    breakConnection(true);
    EXPECT_TRUE(until([] { return GetPlayerBase().GetPlayerName() == "韩信"; }));
    tap("进入游戏");
    EXPECT_TRUE(until([] { return bool(SceneTable["homeScene"]); })) << screen();
}

struct TallDevice : GameTest {
    TallDevice() : GameTest({640, 1136}) {}
};

// Taps at random, with a lost connection in between. The fixture fails if an error occurs.
TEST_F(TallDevice, RandomTapsCauseNoErrors) {
    enterGame();
    give("mBasicInfo", "Gold", 100000);
    give("mCoinInfo", "coin", "5a,000");
    driver.wander(150, 7);
    game.server->dropConnections();
    driver.wander(50, 8);
}

TEST_F(GameTest, TheFirstNameIsCheckedBeforeTheGameOpens) {
    const std::string forbidden = "官方";
    tap("开始游戏");
    until("进入游戏");
    tap("name");  // a tap on the field clears the proposed name
    tap("进入游戏");
    EXPECT_TRUE(sees("主公，您的名称不能为空"));
    pass(1.2);
    tap("name");
    driver.type(forbidden);
    tap("进入游戏");
    EXPECT_TRUE(sees("名字不能包含敏感词"));
    GetPlayerBase().sendSetPlayerName(forbidden);
    pass(0.2);
    EXPECT_NE(GetPlayerBase().GetPlayerName(), forbidden) << "the server refuses the name, too";
}
