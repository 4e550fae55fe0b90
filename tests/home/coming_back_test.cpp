// A player closes the game and comes back later: his troops and his tasks have worked on.
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "tests/game_test.h"

TEST(ComingBack, HandsOutWhatWasEarnedMeanwhile) {
    const auto folder = std::filesystem::path(testing::TempDir()) / newUuid();
    constexpr double NOON = 1715745600, HOUR = 3600;
    int64_t stage = 0;
    coin before;
    {
        Game game({.data = folder.string(), .time = NOON});
        Driver driver(game);
        ASSERT_TRUE(driver.until("开始游戏") && driver.tap("开始游戏") && driver.until("进入游戏") && driver.tap("进入游戏"));
        ASSERT_TRUE(driver.until("挂机"));
        driver.pass(60);
        ASSERT_TRUE(driver.tap("开启"));
        driver.pass(1);
        ASSERT_TRUE(driver.tap("30")) << driver.trouble;  // automatic harvest for idle gold
        driver.pass(1);
        EXPECT_EQ(GetHangupdMgr().getUnit(100001)->autoHangup, 1);
        stage = GetBasicInfo().unit.MaxMap;
        before = GetCoinInfo().coin;
    }
    {
        Game game({.data = folder.string(), .time = NOON + 7 * HOUR});
        Driver driver(game);
        ASSERT_TRUE(driver.until("开始游戏") && driver.tap("开始游戏") && driver.until("离线", 60)) << driver.trouble;
        EXPECT_GT(GetBasicInfo().unit.MaxMap, stage) << "the march went on as far as the heroes win";
        const coin tasks = coin::create(6 * HOUR / 3);  // the first six hours of a task of three seconds
        coin most = before, least = before;
        least.addCoin(tasks), most.addCoin(tasks), most.addCoin(coin::create(100));
        EXPECT_GE(GetCoinInfo().compareCoin(least), 0) << GetCoinInfo().coin.getcoinstring2();
        EXPECT_LE(GetCoinInfo().compareCoin(most), 0) << GetCoinInfo().coin.getcoinstring2();
        EXPECT_TRUE(game.takeErrors().empty());
    }
    std::filesystem::remove_all(folder);
}
