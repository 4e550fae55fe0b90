// Tests how a new player enters the game.
#include "server/server.h"
#include "tests/game_test.h"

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
