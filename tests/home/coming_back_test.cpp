// Tests what players find when they open the game again: meanwhile their heroes have won stages, and the idle tasks
// have earned gold.
#include "battle/rules/world.h"
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "modes/campaign/conquest_rules.h"
#include "server/server.h"
#include "tests/game_test.h"

TEST_F(GameTest, AReturningPlayerGetsWhatTheAbsenceHasEarned) {
    constexpr double HOUR = 3600;
    enterGame();
    pass(60);
    tap("开启");
    pass(1);
    tap("30");  // buys the automatic harvest of an idle task with idle gold
    pass(1);
    EXPECT_EQ(GetHangupdMgr().getUnit(100001)->autoHangup, 1);
    const int64_t stage = basic().MaxMap;
    coin least = GetCoinInfo().coin;

    game.reopen(7 * HOUR);
    until("开始游戏");
    tap("开始游戏");
    until("离线收益");
    EXPECT_GT(basic().MaxMap, stage) << "the march went on as far as the heroes win";
    least.addCoin(coin::create(6 * HOUR / 3));  // what an idle task that pays every three seconds earns in six hours
    coin most = least;
    most.addCoin(coin::create(100));
    EXPECT_GE(GetCoinInfo().compareCoin(least), 0) << GetCoinInfo().coin.getcoinstring2();
    EXPECT_LE(GetCoinInfo().compareCoin(most), 0) << GetCoinInfo().coin.getcoinstring2();
}

// On the main screen the heroes fight stage after stage, and their skills go on recharging between the fights. So they
// win more often than in a single fight. The server must count the victories of an absent player in the same way.
TEST_F(GameTest, AnAbsenceGoesOnWhereTheStageRunWins) {
    constexpr int STAGE = 120, FIGHTS = 40;
    enterGame();
    for (auto [record, hero] : {std::pair(1001, 50600005), {1003, 50600012}, {1004, 50600023}}) {
        give("mCardMgr", "DataID", hero, record);
        give("mCardMgr", "TempLevel", 122, record);
        give("mCardMgr", "isWork", 0, record);
    }
    give("mBasicInfo", "RookieStep", 1047);
    give("mBasicInfo", "MaxMarch", BOSS_KEY + LAST_BOSS + 1);
    give("mBasicInfo", "HistoryMaxMap", STAGE_KEY + STAGE);
    give("mBasicInfo", "MaxMap", STAGE_KEY + STAGE);

    GameScene run(CombatTypeMap);
    run.currRound = STAGE;
    int won = 0;
    for (int fight = 0; fight < FIGHTS; ++fight) {
        run.random.SRANDOM(fight);
        run.createCombatCards(fight == 0);
        while (!run.isOver) run.step();
        won += run.losingSide == CardGroupEnemy;
    }
    EXPECT_GT(won, FIGHTS / 2);

    game.reopen(7 * 3600);
    until("开始游戏");
    tap("开始游戏");
    until("离线收益");
    EXPECT_GT(basic().MaxMap, STAGE_KEY + STAGE);
}

TEST_F(GameTest, ANoteThatWasOnlyLookedUpDoesNotSpoilTheSave) {
    game.server->shared()["neverWritten"];
    enterGame();
    game.reopen(60);
    until("开始游戏");
}
