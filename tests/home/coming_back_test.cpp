// A player closes the game and comes back later: his troops and his tasks have worked on.
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "server/server.h"
#include "tests/game_test.h"

TEST_F(GameTest, WhoComesBackIsHandedWhatWasEarnedMeanwhile) {
    constexpr double HOUR = 3600;
    enterGame();
    pass(60);
    tap("开启");
    pass(1);
    tap("30");  // automatic harvest for idle gold
    pass(1);
    EXPECT_EQ(GetHangupdMgr().getUnit(100001)->autoHangup, 1);
    const int64_t stage = basic().MaxMap;
    coin least = GetCoinInfo().coin;

    game.reopen(7 * HOUR);
    until("开始游戏");
    tap("开始游戏");
    until("离线收益");
    EXPECT_GT(basic().MaxMap, stage) << "the march went on as far as the heroes win";
    least.addCoin(coin::create(6 * HOUR / 3));  // the first six hours of a task of three seconds
    coin most = least;
    most.addCoin(coin::create(100));
    EXPECT_GE(GetCoinInfo().compareCoin(least), 0) << GetCoinInfo().coin.getcoinstring2();
    EXPECT_LE(GetCoinInfo().compareCoin(most), 0) << GetCoinInfo().coin.getcoinstring2();
}

TEST_F(GameTest, TheWorldOpensAgainWithANoteThatWasOnlyLookedUp) {
    game.server->shared()["neverWritten"];
    enterGame();
    game.reopen(60);
    until("开始游戏");
}
