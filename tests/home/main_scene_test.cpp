// Tests the main screen's stage run, in which the heroes fight stage after stage by themselves, and the fights that
// interrupt it.
#include "home/main_scene.h"
#include "battle/result_upload.h"
#include "battle/stage_run.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "home/coin_info.h"
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/stage_run.h"
#include "runtime/game_clock.h"
#include "server/answers/festival.h"
#include "server/answers/stage_run.h"
#include "tests/game_test.h"
#include "ui/display.h"

namespace {

struct MainScene : GameTest {
    MainScene() { enterGame(); }
    Node& main() { return *SMGui01_Table->gameLayer; }
};

TEST_F(MainScene, WonStagesLeadOnAndPay) {
    EXPECT_TRUE(until([&] { return basic().MaxMap == 100004; }, 120)) << basic().MaxMap;
    EXPECT_EQ(basic().HistoryMaxMap, 100004);
    EXPECT_EQ(gWorldData->currRound, 4);
    EXPECT_EQ(basic().Money, 6);
    pass(3);
    EXPECT_GT(GetCoinInfo().compareCoin(coin::create(40)), 0) << "each enemy leaves idle gold";
    EXPECT_TRUE(sees("当前4关"));
}

TEST_F(MainScene, ALostStageLeadsBackButNotBelowTheFirst) {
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

TEST_F(MainScene, ACampThatFallsDuringAChangeOfStageDoesNotCount) {
    // Tells the server that the stage began long ago. Otherwise it would refuse the victory as too fast.
    restartStageRun(*game.server->player(game.server->lastPlayer()), 0);
    gWorldData->enmeybaseCamp->die();
    pass(.2);
    gWorldData->selfbaseCamp->die();
    pass(3);
    EXPECT_EQ(basic().MaxMap, 100002);
    EXPECT_EQ(gWorldData->currRound, 2);
}

TEST_F(MainScene, ANewRoundTakesTheRandomNumbersOutOfTheirLoop) {
    BattleRandom& random = gWorldData->random;
    for (int draw = 0; draw < 100000; ++draw) random.RANDOM(0, 0);
    gStageRun.lock()->reStartMapCombatForground();
    std::set<double> states;
    for (int draw = 0; draw < 1000; ++draw) random.RANDOM(0, 0), states.insert(random.state());
    EXPECT_EQ(states.size(), 1000u);
}

TEST_F(MainScene, AfterARefusalTheRunGoesOnAtTheServersStage) {
    gStageRun.lock()->world->currRound = 40;
    gWorldData->enmeybaseCamp->die();
    pass(3);
    EXPECT_EQ(basic().MaxMap, 100001);
    EXPECT_EQ(gWorldData->currRound, 1);
}

TEST_F(MainScene, AfterAGuardBossTheStageRunGoesOnWhereItWas) {
    give("mBasicInfo", "MaxMap", 100031);
    gStageRun.lock()->reStartMapCombatForground();
    auto beatBoss = [&] {
        gStageRun.lock()->startDekaronCombat(1001);
        pass(.1);
        EXPECT_TRUE(sees("远征1"));
        for (Card* enemy : std::vector(gWorldData->currentCards[CardGroupEnemy])) enemy->die();
        pass(4);
    };
    beatBoss();  // the server refuses the result, because it hasn't allowed this fight with a guard boss
    EXPECT_EQ(gWorldData->combatType, CombatTypeMap) << "a refused result leads out of the fight, too";
    EXPECT_EQ(gWorldData->currRound, 31);

    Value result;
    cityMapReadyGoCallback.fillOnce([](const Value&) {});
    cityMapUploadCallback.fillOnce([&](const Value& answer) {
        result = answer;
        gStageRun.lock()->reStartMapCombat();
    });
    GetCityMapMgr().PVEReadyGo(1001);
    pass(.2);
    beatBoss();
    EXPECT_TRUE(flag(field(result, "finished"))) << result;
    EXPECT_EQ(basic().MaxMap2, 1002);
    EXPECT_EQ(gWorldData->currRound, 31);
    cityMapUploadCallback.clear();
}

TEST_F(MainScene, EveryKindOfFightReportsAndLeadsBack) {
    for (int type : {CombatTypeArena, CombatTypeMarch, CombatTypeTower, CombatTypeInstance, CombatTypeView,
                     CombatTypeMirror, CombatTypeFriend, CombatTypeCountryWar, CombatTypeWorldBoss}) {
        SCOPED_TRACE(type);
        GameScene world(type);
        world.combatData.towerID = 100001, world.combatData.instanceID = 100001, world.combatData.marchID = 1001;
        world.setSides({.cards = {{.UUID = 1001, .DataID = 50200024}}}, {.cards = {{.UUID = 101, .DataID = 55100101}}});
        CheckCardsBeforeFighting(ArmyType_Normal);
        showResultLayer(world, CardGroupFriend);
        world.setSides({}, {});  // the player may leave the fight before its report is sent
        pass(8);
        EXPECT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); })) << screen();
        EXPECT_EQ(gWorldData->combatType, CombatTypeMap);
    }
}

TEST_F(MainScene, ThePurseOnTheMainScreenSellsNoGoldCoins) {
    tap("coins");
    EXPECT_FALSE(sees("点金手")) << "at the town's rate the mine would be worth nothing";
}

// Diamonds that a player spends on the main screen also earn rewards in the town's activities. These end with the day.
TEST_F(MainScene, ARedPointLeadsToTheTownsRewards) {
    const auto isMarked = [&] { return pass(1.2), main().child("townPoint")->visible; };
    EXPECT_FALSE(isMarked()) << "the player doesn't know the town";
    give("mBasicInfo", "RookieStepNew", 1);
    game.reopen(6 * ONE_DAY_SEC);
    until("开始游戏");
    tap("开始游戏");
    until("挂机");
    EXPECT_FALSE(isMarked()) << "meals and sign-ins, such as the festival's, are for those who play there";
    countSpending(*game.server->player(game.server->lastPlayer()), 100);
    give("mBasicInfo", "RoleLV", 2);  // makes the server send the events, too
    EXPECT_TRUE(isMarked());
}

TEST(Currency, MillionsAreCutToOneDecimal) {
    EXPECT_EQ(currencyText(999999), "999999");
    EXPECT_EQ(currencyText(1000000), "100.0万");
    EXPECT_EQ(currencyText(1239999), "123.9万");
}

}  // namespace
