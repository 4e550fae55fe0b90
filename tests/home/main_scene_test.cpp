// The endless fight and the idle tasks below it, as a player meets them.
#include "battle/result_upload.h"
#include "battle/stage_run.h"
#include "heroes/card_mgr.h"
#include "home/coin_info.h"
#include "home/hangup_mgr.h"
#include "home/main_scene.h"
#include "modes/city_map_mgr.h"
#include "modes/stage_run.h"
#include "runtime/game_clock.h"
#include "server/idle_growth.h"
#include "tests/game_test.h"
#include "ui/display.h"

namespace {

constexpr int64_t FIRST_TASK = 100001;

struct MainScene : GameTest {
    MainScene() { enterGame(); }
    Node& main() { return *SMGui01_Table->gameLayer; }
    const HangupRecord& task(int64_t id = FIRST_TASK) { return *GetHangupdMgr().getUnit(id); }
    // The balance in the server's own record.
    coin onServer() { return coin::create(text(game.server->value(game.server->lastPlayer(), "mCoinInfo", "coin"))); }
};

TEST_F(MainScene, WonStagesLeadUpAndPay) {
    EXPECT_TRUE(until([&] { return basic().MaxMap == 100004; }, 120)) << basic().MaxMap;
    EXPECT_EQ(basic().HistoryMaxMap, 100004);
    EXPECT_EQ(gWorldData->currRound, 4);
    EXPECT_EQ(basic().Money, 6);
    pass(3);
    EXPECT_GT(GetCoinInfo().compareCoin(coin::create(40)), 0) << "each enemy leaves idle gold";
    EXPECT_TRUE(sees("当前4关"));
}

TEST_F(MainScene, ALostStageLeadsDownButNeverBelowTheFirst) {
    for (int64_t stage : {1, 1}) {
        gWorldData->selfbaseCamp->die();
        EXPECT_TRUE(until([&] { return gStageRun.lock()->isInRoundAnima; }, 2));
        pass(3);
        EXPECT_EQ(gWorldData->currRound, stage);
    }
    give("mBasicInfo", "MaxMap", 100050);
    gStageRun.lock()->reStartMapCombatForground();
    EXPECT_EQ(gWorldData->currRound, 50);
    gWorldData->selfbaseCamp->die();
    pass(3);
    EXPECT_EQ(gWorldData->currRound, 49);
    EXPECT_EQ(basic().MaxMap, 100049);
}

TEST_F(MainScene, WhatFallsDuringTheChangeDecidesNothing) {
    gWorldData->enmeybaseCamp->die();
    pass(.2);
    gWorldData->selfbaseCamp->die();
    pass(3);
    EXPECT_EQ(basic().MaxMap, 100002);
    EXPECT_EQ(gWorldData->currRound, 2);
}

TEST_F(MainScene, ARefusedStageGoesOnWhereTheServerKnowsIt) {
    gStageRun.lock()->world->currRound = 40;
    gWorldData->enmeybaseCamp->die();
    pass(3);
    EXPECT_EQ(basic().MaxMap, 100001);
    EXPECT_EQ(gWorldData->currRound, 1);
}

TEST_F(MainScene, AGuardBossIsFoughtAsideAndTheRunGoesOnWhereItWas) {
    give("mBasicInfo", "MaxMap", 100031);
    gStageRun.lock()->reStartMapCombatForground();
    auto beatBoss = [&] {
        gStageRun.lock()->startDekaronCombat(1001);
        pass(.1);
        EXPECT_TRUE(sees("远征1"));
        for (Card* enemy : std::vector(gWorldData->currentCards[CardGroupEnemy])) enemy->die();
        pass(4);
    };
    beatBoss();  // the server knows of no such fight
    EXPECT_EQ(gWorldData->combatType, CombatTypeMap) << "a refused result leads out of the fight, too";
    EXPECT_EQ(gWorldData->currRound, 31);

    Value result;
    cityMapReadyGoCallback = [](const Value&) {};
    cityMapUploadCallback = [&](const Value& answer) {
        result = answer;
        gStageRun.lock()->reStartMapCombat();
    };
    GetCityMapMgr().PVEReadyGo(1001);
    pass(.2);
    beatBoss();
    EXPECT_TRUE(flag(field(result, "finished"))) << result;
    EXPECT_EQ(basic().MaxMap2, 1002);
    EXPECT_EQ(gWorldData->currRound, 31);
    cityMapUploadCallback = nullptr;
}

TEST_F(MainScene, EveryKindOfFightReportsAndLeadsBack) {
    for (int type : {CombatTypeArena, CombatTypeMarch, CombatTypeTower, CombatTypeInstance, CombatTypeView, CombatTypeMirror,
                     CombatTypeFriend, CombatTypeCountryWar, CombatTypeWorldBoss}) {
        SCOPED_TRACE(type);
        GameScene world(type);
        world.combatData.towerID = 100001, world.combatData.instanceID = 100001, world.combatData.marchID = 1001;
        world.setSides({.cards = {{.UUID = 1001, .DataID = 50200024}}}, {.cards = {{.UUID = 101, .DataID = 55100101}}});
        CheckCardsBeforeFighting(ArmyType_Normal);
        showResultLayer(world, CardGroupFriend);
        world.setSides({}, {});  // the screen may be left before the report goes out
        pass(8);
        EXPECT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); })) << screen();
        EXPECT_EQ(gWorldData->combatType, CombatTypeMap);
    }
}

TEST_F(MainScene, ATaskIsOpenedHarvestedAndAutomated) {
    tap("开启");
    EXPECT_EQ(task().level, 1);
    EXPECT_EQ(onServer(), coin());
    pass(3.5);
    EXPECT_EQ(task().finish, 1);
    coin before = onServer();
    EXPECT_EQ(GetCoinInfo().coin, before) << "a cycle that waits for the harvest isn't in the purse yet";
    tap("收取");
    pass(.2);
    EXPECT_GT(onServer().compareCoin(before), 0);

    give("mCoinInfo", "coin", "100");
    tap("30");  // automatic harvest for idle gold
    pass(.2);
    EXPECT_EQ(task().autoHangup, 1);
    gWorldData->isPause = true;
    coin then = GetCoinInfo().coin;
    pass(60);
    then.addCoin(coin::create(20));
    EXPECT_EQ(GetCoinInfo().coin, then) << "twenty cycles of three seconds";
    tap("升级");
    pass(.2);
    EXPECT_EQ(GetCoinInfo().coin, onServer());
}

TEST_F(MainScene, ThreeTapsOrAHeldButtonOfferManyLevels) {
    give("mHangupMgr", "level", 1, FIRST_TASK);
    give("mCoinInfo", "coin", "1a");
    EXPECT_FALSE(sees("等级+10"));
    for (int i = 0; i < 3; ++i) tap("升级");
    EXPECT_EQ(task().level, 4);
    EXPECT_TRUE(sees("等级+10"));
    tap("等级+10");
    EXPECT_EQ(task().level, 14);
    pass(5.5);
    EXPECT_FALSE(sees("等级+10"));
    EXPECT_TRUE(driver.hold("升级", 2.5)) << driver.trouble;
    EXPECT_TRUE(sees("等级+10"));
    EXPECT_EQ(task().level, 14) << "the finger that opened the panel buys nothing when it leaves";
}

TEST_F(MainScene, GatesRefuseWithTheirReasonAndChangeNothing) {
    give("mBasicInfo", "RookieStep", 1003);
    tap("武将");
    EXPECT_TRUE(sees("需通关第五关后方可进入，主公加油！"));
    EXPECT_TRUE(openedTab(TAB_HANGUP));
    pass(2);
    tap("装备");
    EXPECT_TRUE(sees("需通关第100关后方可进入，主公加油！"));
}

TEST_F(MainScene, ThePurseOfGoldCoinsSellsThem) {
    tap("coins");
    EXPECT_TRUE(sees("点金手"));
}

TEST_F(MainScene, TheSpeedUpLastsAsItsRecordSays) {
    tap("×2");
    tap("观看");
    pass(.2);
    tap("确定");
    pass(.5);
    EXPECT_TRUE(sees("获取2倍速度成功！持续时间：20分钟"));
    EXPECT_EQ(gWorldData->rate, 1.5);
    EXPECT_TRUE(sees("19m"));
    pass(1200);
    EXPECT_EQ(gWorldData->rate, 1);
    EXPECT_TRUE(sees("×2"));
    EXPECT_TRUE(game.server->value(game.server->lastPlayer(), "mCooldownMgr", "ID", COOL_TWO_SPEEDUP).is_null());
}

TEST(Currency, MillionsAreCutToOneDecimal) {
    EXPECT_EQ(currencyText(999999), "999999");
    EXPECT_EQ(currencyText(1000000), "100.0万");
    EXPECT_EQ(currencyText(1239999), "123.9万");
}

TEST(Hangup, SeveralLevelsCostTheSumOfTheirPrices) {
    HangUpRow task;
    task.OpenConsume = "10", task.BasicsConsume = "7", task.Reward = "100";
    EXPECT_EQ(hangupPrice(task, 0), coin::create(10));
    EXPECT_EQ(hangupPrice(task, 1), coin::create(7));
    EXPECT_EQ(hangupPrice(task, 3, 7), coin::create(294));
    EXPECT_EQ(hangupPay(task, 3, 2), coin::create(330));
    EXPECT_EQ(hangupPay(task, 1, 25), coin::create(200));
}

}  // namespace
