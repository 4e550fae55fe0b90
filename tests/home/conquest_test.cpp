// Tests the conquest map, the return to the city and the gold mine.
#include "battle/stage_run.h"
#include "engine/director.h"
#include "engine/widgets.h"
#include "home/hangup_mgr.h"
#include "home/mine/mine_requests.h"
#include "home/mine/mine_rules.h"
#include "home/mine/treasure_hunt.h"
#include "host/clock.h"
#include "items/code_words.h"
#include "items/package_mgr.h"
#include "modes/campaign/city_map_mgr.h"
#include "modes/campaign/conquest_map.h"
#include "modes/campaign/conquest_rules.h"
#include "profile/red_points.h"
#include "runtime/game_clock.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "social/friend_record.h"
#include "tests/game_test.h"
#include "ui/display.h"

namespace {

struct Conquest : GameTest {
    Conquest() { enterGame(); }

    // Puts the player at a stage. The main screen's heroes stop fighting there.
    void standAt(int64_t stage) {
        give("mBasicInfo", "HistoryMaxMap", STAGE_KEY + stage);
        give("mBasicInfo", "MaxMap", STAGE_KEY + stage);
        gStageRun.lock()->reStartMapCombatForground();
        gWorldData->isPause = true;
        tap("征战");
    }
    void comeBackAfter(double seconds) {
        game.reopen(seconds);
        until("开始游戏");
        tap("开始游戏");
        until("征战");
        pass(2);
        if (sees("收下")) tap("收下");
        gWorldData->isPause = true;
        pass(1);
    }
    Rect placeOf(const std::string& button) {
        for (const NodePtr& node : driver.inReach())
            if (auto* found = dynamic_cast<Button*>(node.get()); found && found->text() == button)
                return found->boundsInScene();
        ADD_FAILURE() << "no button " << button << screen();
        return {};
    }
    ServerPlayer& onServer() { return *game.server->player(game.server->lastPlayer()); }
    void openMine() {
        for (MineTrack track : {MINE_OVERSEERS, MINE_OUTPUT, MINE_STORE})
            onServer().event(mineEventOf(track), COOLDOWN_INFI).value() = 1;
        game.server->keep();
        standAt(91);
        tap("金矿");
        pass(.5);
    }
};

TEST(ConquestRules, ACityOpensWithTheStageAfterTheLastBossBeforeIt) {
    loadRepository();
    struct Case {
        int64_t stage, MaxMarch;
        int city;
    };
    for (auto [stage, MaxMarch, city] : {Case{30, 1001, 1},
                                         {31, 1001, 2},
                                         {300, 1002, 2},
                                         {301, 1002, 3},
                                         {1, 1005, 3},
                                         {1, 1037, 10},
                                         {10000, 1001, 10}}) {
        BasicRecord player;
        player.MaxMap = STAGE_KEY + stage, player.MaxMap2 = 1001, player.MaxMarch = MaxMarch;
        EXPECT_EQ(furthestOpenCity(player), city) << stage << " " << MaxMarch;
    }
}

TEST_F(Conquest, AGuardBossLocksTheMenusPaysAndTheRunGoesOn) {
    give("mCardMgr", "TempLevel", 200, 1001);
    standAt(30);
    tap("张梁");
    EXPECT_TRUE(sees("通关30关开启击杀守将"));
    standAt(31);
    tap("张梁");
    until("首杀");
    tap("attack");
    pass(.3);
    EXPECT_FALSE(openMainTab(TAB_HANGUP));
    pass(2);
    tap("国战");
    EXPECT_TRUE(sees("正在挑战守将，请稍候")) << "the fight would be lost";
    gWorldData->isPause = false;
    until("点击任意区域关闭", 60);
    pass(1);
    EXPECT_TRUE(isFightingBoss()) << "until the result has been seen";
    EXPECT_TRUE(until([] { return !isFightingBoss(); }));
    EXPECT_EQ(std::vector({heldCount(520002), heldCount(520005), heldCount(500002)}), (std::vector<int64_t>{3, 3, 5}));
    EXPECT_EQ(basic().MaxMap2, 1002);
    EXPECT_EQ(gWorldData->currRound, 31);
    pass(2);
    EXPECT_TRUE(sees("管亥"));
    EXPECT_TRUE(openMainTab(TAB_HANGUP));
}

TEST_F(Conquest, ARefusedResultUnlocksTheMapToo) {
    standAt(31);
    // The server will refuse the result, because it hasn't allowed this fight with a guard boss.
    showBossComingAnima(1001);
    gWorldData->isPause = false;
    EXPECT_TRUE(isFightingBoss());
    EXPECT_TRUE(until([] { return !isFightingBoss(); }, 120));
    EXPECT_EQ(gWorldData->combatType, CombatTypeMap);
    tap("挂机");
    EXPECT_TRUE(openedTab(TAB_HANGUP));
}

TEST_F(Conquest, AVictoryOverAGuardBossDoesNotCountAfterASweep) {
    give("mCardMgr", "TempLevel", 200, 1001);
    standAt(201);
    give("mBasicInfo", "Money", 150);
    give("mBasicInfo", "Gold", 60);
    GetCityMapMgr().PVEReadyGo(1001);
    GetCityMapMgr().DekaronClean(SWEEP_START, 3);
    GetCityMapMgr().DekaronClean(SWEEP_AT_ONCE);
    pass(30);
    const int64_t books = heldCount(520002);
    GetCityMapMgr().UploadPVE({{"wayPoint", 1001}, {"finish", true}});
    pass(.5);
    EXPECT_EQ(basic().MaxMap2, 1004) << "otherwise the player could sweep the same bosses again";
    EXPECT_EQ(heldCount(520002), books);
}

TEST_F(Conquest, ASweepIsCollectedAfterALaterLoginOrFinishedForDiamonds) {
    auto sweepAll = [&] {
        open("showGoFightLayer");
        tap("扫荡");
        pass(.5);
        tap("最大");
        tap("开始扫荡");
        pass(.5);
    };
    standAt(201);
    give("mBasicInfo", "Money", 120);
    sweepAll();
    EXPECT_TRUE(sees("[0/2]")) << "three bosses can be swept, but the player's coins pay for two";
    EXPECT_EQ(basic().Money, 20);
    comeBackAfter(600);
    open("showGoFightLayer");
    EXPECT_TRUE(until([&] { return basic().MaxMap2 == 1003; }, 2));
    until("点击任意区域关闭");
    EXPECT_TRUE(until([&] { return !sees("点击任意区域关闭"); }));
    driver.back();

    standAt(201);
    give("mBasicInfo", "Money", 50);
    give("mBasicInfo", "Gold", 20);
    sweepAll();
    tap("立即完成");
    pass(.5);
    EXPECT_EQ(std::pair(basic().MaxMap2, basic().Gold), (std::pair<int64_t, int64_t>(1004, 0)));
}

TEST_F(Conquest, FinishingALongSweepAsksFirstAndIsNotSoldAtItsEnd) {
    standAt(2901);
    give("mBasicInfo", "Money", 1500);
    give("mBasicInfo", "Gold", 600);
    GetCityMapMgr().DekaronClean(SWEEP_START, 30);
    pass(.2);
    open("showGoFightLayer");
    auto endsIn = [this](int64_t seconds) { give("mCooldownMgr", "Flag2", gameTime() + seconds, COOL_DEKARON_CLEAN); };
    endsIn(9);
    tap("立即完成");
    EXPECT_TRUE(sees("扫荡即将结束，无需花费钻石")) << screen();
    endsIn(600);
    tap("立即完成");
    EXPECT_EQ(basic().Gold, 600);
    tap("确定");
    pass(.5);
    EXPECT_EQ(basic().Gold, 0);
}

TEST_F(Conquest, TheSweepsDialogFollowsAnArmyThatFallsBack) {
    standAt(201);
    give("mBasicInfo", "Money", 150);
    open("showGoFightLayer");
    tap("扫荡");
    pass(.5);
    tap("最大");
    for (auto [stage, words] : {std::pair{200, "用时 10:00"}, {30, "用时 00:00"}}) {
        give("mBasicInfo", "MaxMap", STAGE_KEY + stage);
        pass(.1);
        EXPECT_TRUE(sees(words)) << screen();
    }
}

TEST_F(Conquest, ABossWhomTheArmyHasPassedNeedNotBeBeaten) {
    standAt(100);
    give("mBasicInfo", "MaxMap2", 1002);
    open("showGoFightLayer");
    for (auto [stage, furthest, told] : {std::tuple{100, 1002, false}, {101, 1002, true}, {101, 1003, false}}) {
        give("mBasicInfo", "MaxMarch", furthest);
        give("mBasicInfo", "MaxMap", STAGE_KEY + stage);
        pass(.1);
        EXPECT_EQ(sees("扫荡即可"), told) << stage << " " << furthest;
    }
}

TEST_F(Conquest, AReturnPaysWhatItsDialogSaysAndEndsASweep) {
    standAt(50);
    tap("回城");
    EXPECT_TRUE(sees("需要通关50关后方可进入"));
    for (auto [button, level, bonus, medals, diamonds] :
         {std::tuple("普通回城", 1, "526＋52(加成10%)", 578, 500),
          {"双倍回城", 5, "526＋263(加成50%)", 578 + 2 * (526 + 263), 0}}) {
        standAt(60);
        give("mBasicInfo", "RoleLV", level);
        give("mBasicInfo", "Gold", 500);
        onServer().event(COOL_DEKARON_CLEAN, COOLDOWN_INFI).Flag = {1002, gameTime() + 60};
        game.server->keep();
        open("SMGui30_01");
        EXPECT_TRUE(sees(bonus));
        EXPECT_EQ(sees("双倍回城"), level == 5) << "a beginner's few medals aren't worth the price";
        tap(button);
        until("主公信息");
        EXPECT_EQ(basic().Cup, medals);
        EXPECT_EQ(basic().Gold, diamonds);
        EXPECT_EQ(gWorldData->currRound, 1);
        EXPECT_FALSE(onServer().event(COOL_DEKARON_CLEAN));
        pass(1);
        tap("SMGui07_02");
        if (diamonds == 0) break;
        until("要参加每日排名赛吗？");
        tap("确定");
        until("参加成功");
    }
    EXPECT_FALSE(sees("要参加每日排名赛吗？")) << "the player has joined the ranking today";
}

TEST_F(Conquest, NoButtonTakesDiamondsWhereAnotherOneHasStood) {
    standAt(201);
    give("mBasicInfo", "RoleLV", 4);
    give("mBasicInfo", "Money", 500);
    give("mBasicInfo", "Gold", 500);
    open("SMGui30_01");
    const std::array atReturn{placeOf("暂不回城"), placeOf("普通回城")};
    tap("暂不回城");
    give("mBasicInfo", "RoleLV", 5);
    open("SMGui30_01");
    for (const Rect& place : atReturn) EXPECT_FALSE(placeOf("双倍回城").overlaps(place));
    tap("暂不回城");
    pass(.5);
    EXPECT_FALSE(sees("双倍回城"));

    open("showGoFightLayer");
    const std::array atBoss{placeOf("扫荡"), placeOf("挑战")};
    tap("扫荡");
    pass(.5);
    tap("开始扫荡");
    pass(.5);
    for (const Rect& place : atBoss) EXPECT_FALSE(placeOf("立即完成").overlaps(place));
    EXPECT_EQ(basic().Gold, 500);
}

// The army stands behind the first three guard bosses.
TEST_F(Conquest, AReturnTellsHowManyGuardBossesCouldStillBeSwept) {
    standAt(201);
    open("SMGui30_01");
    EXPECT_TRUE(sees("还有3位守将可以扫荡")) << screen();
    tap("SMGui0109_03");
    onServer().event(COOL_DEKARON_CLEAN, COOLDOWN_INFI).Flag = {1004, gameTime() + 60};
    give("mBasicInfo", "Money", 0);  // this change makes the server send the event above to the client, too
    open("SMGui30_01");
    for (int64_t stage : {201, 100}) {
        give("mBasicInfo", "MaxMap", STAGE_KEY + stage);
        pass(1);
        EXPECT_TRUE(sees("扫荡还没结束，现在回城会错过3位守将的奖励")) << "also for an army that has fallen back";
    }
    pass(60);
    EXPECT_FALSE(sees("错过")) << "the return pays a sweep that has ended";
}

TEST_F(Conquest, AReturnPaysAnEndedSweepAndShowsTheNewLevel) {
    standAt(260);
    give("mBasicInfo", "RoleLV", 1);
    onServer().event(COOL_DEKARON_CLEAN, COOLDOWN_INFI).Flag = {1002, gameTime() - 60};
    game.server->keep();
    open("SMGui30_01");
    tap("普通回城");
    until("主公等级");
    EXPECT_EQ(heldCount(FIRST_CODE_GOODS), 1) << "the word of the first guard boss";
    EXPECT_EQ(basic().RoleLV, 2);
    EXPECT_FALSE(sees("主公信息"));
    pass(1);
    tap("确定");
    until("主公信息");
}

// The fourth guard boss bars the way at stage 300, the fifth at 400.
TEST_F(Conquest, AReturningPlayerIsToldWhatHasStoppedTheArmy) {
    standAt(300);
    give("mBasicInfo", "MaxMarch", 1004);
    constexpr int SECONDS = 8 * 3600, OUT_OF_TIME = 1;
    open("showOfflineRewardTip", SECONDS, 0, OUT_OF_TIME);
    EXPECT_TRUE(sees("离线时守将拦路"));
    tap("收下");
    onServer().event(COOL_DEKARON_CLEAN, COOLDOWN_INFI).Flag = {1005, gameTime() - 60};
    give("mBasicInfo", "MaxMarch", 1004);  // this change makes the server send the event above to the client, too
    open("showOfflineRewardTip", SECONDS, 0, OUT_OF_TIME);
    EXPECT_FALSE(sees("离线时守将拦路")) << "a finished sweep has beaten this boss";
    EXPECT_TRUE(sees("离线行军最多6小时"));
}

TEST_F(Conquest, AReturningPlayerIsToldWhatHelpsBest) {
    give("mBasicInfo", "MaxMarch", 1004);
    give("mBasicInfo", "ReviveCount", 1);
    struct Case {
        int64_t levels, medals;
        const char* gold;
        int64_t stage, won, tooHard;
        const char* advice;
        const char* leadsTo;
    };
    for (const Case& c :
         {Case{0, 9000, "9a", 120, 0, 121, "第121关守军太强，提升武将等级", "上阵"},
          {20, 9000, "9a", 120, 0, 121, "第121关守军太强，勋章强化武将", "上阵"},
          {20, 9, "9a", 120, 0, 121, "第121关守军太强，提升武将等级", "上阵"},
          {20, 9, "10", 120, 0, 121, "第121关守军太强，回城强化武将", "普通回城"},
          {20, 9, "10", 300, 0, 0, "第300关守军太强，回城强化武将", "普通回城"},  // the fourth guard boss
          {20, 9, "10", 300, 9, 0, "离线时守将拦路", "扫荡"},
          {20, 9, "10", 301, 0, 0, "离线时守将拦路", "扫荡"}}) {
        give("mCardMgr", "TempLevel", c.levels, 1001);
        give("mBasicInfo", "Cup", c.medals);
        standAt(c.stage);
        give("mCoinInfo", "coin", c.gold);
        *getOfflineRewardCallback = {{"rewardCoin", "5"}, {"addedMap", c.won}, {"tooHard", c.tooHard}};
        gotoMainScene();
        pass(2);
        EXPECT_TRUE(sees(c.advice)) << c.stage << screen();
        tap("fight");
        pass(1);
        EXPECT_TRUE(sees(c.leadsTo)) << c.advice << screen();
        driver.back();
    }
}

TEST_F(Conquest, NothingBarsTheWayAfterTheLastGuardBoss) {
    give("mBasicInfo", "MaxMap2", BOSS_KEY + LAST_BOSS + 1);
    give("mBasicInfo", "MaxMarch", BOSS_KEY + LAST_BOSS + 1);
    standAt(3600);
    pass(1);
    EXPECT_TRUE(sees("终点"));
    EXPECT_FALSE(sees("挑战守将"));
    tap("SMGui0103_01");
    pass(.5);
    EXPECT_TRUE(sees("10000关")) << "as far as an absence may lead";
}

TEST_F(Conquest, ClosingThePlayersDialogSavesTheName) {
    tap("SMGui0103_01");
    pass(.5);
    EXPECT_TRUE(sees("100关"));
    tap("随机");
    const std::string before = GetPlayerBase().GetPlayerName();
    tap("SMGui07_02");
    tap("确定");
    pass(1.5);
    EXPECT_NE(GetPlayerBase().GetPlayerName(), before);
    EXPECT_TRUE(sees(GetPlayerBase().GetPlayerName()));
    EXPECT_FALSE(sees("每日排名赛"));
}

TEST_F(Conquest, AButtonLeadsToTheMineWhenItsEntranceIsOutOfSight) {
    standAt(91);
    pass(.1);
    EXPECT_FALSE(sees("去金矿"));
    driver.drag({60, 100}, {260, 100});
    EXPECT_TRUE(sees("去金矿"));
    tap("去金矿");
    EXPECT_TRUE(openedTab(TAB_MINE));
}

// Six heroes with all steps of advancement let the mine dig almost as fast as it can, and the seventh does the rest.
TEST_F(Conquest, NoOverseerIsSoldWhoWouldBringNothing) {
    openMine();
    for (int hero = 1; hero <= 8; ++hero) onServer().addCard(50600001).Advanced = CardMaxAdvanced;
    onServer().event(COOL_MINE_WORKER)->value() = 6;
    onServer().basic->Money = 10000;
    game.server->keep();
    pass(1.5);  // the changed interval may bring an output now, and taps are blocked while the server answers
    tap("强化");
    tap("SMGui2201_04");
    EXPECT_TRUE(sees("开启1个监工位")) << screen();
    tap("金币强化");
    until("采矿时间已缩至最短", 2);
    EXPECT_FALSE(sees("金币强化"));
    const int64_t money = basic().Money;
    levelUpMineWorker(MINE_PAY_MONEY);
    pass(1);
    EXPECT_EQ(basic().Money, money) << "the server doesn't sell them either";
    open("SMGui22_03");
    EXPECT_EQ(director().scene()->child<TableView>("overseers")->count(), 7) << "no locked place follows";
    tap("SMGui2203_01");

    tap("SMGui2202_01");
    for (auto& [uuid, hero] : onServer().cards.all())
        if (hero.Advanced) give("mCardMgr", "Advanced", 0, uuid);
    pass(1.5);
    tap("SMGui2201_04");
    EXPECT_TRUE(sees("安放监工可减少单次采矿时间") && sees("金币强化")) << screen();
}

TEST_F(Conquest, TheMineDigsWhileThePlayerIsAwayAndAKeyTakesItsGold) {
    openMine();
    give("mBasicInfo", "Money", 150);
    tap("强化");
    pass(.5);
    tap("SMGui2201_02");
    pass(.5);
    tap("金币强化");
    until("强化成功");
    EXPECT_EQ(basic().Money, 0);

    comeBackAfter(3600);
    EXPECT_EQ(onServer().event(COOL_MINE_STORAGE)->Flag[MINE_HELD], 44) << "four outputs of 11, one every 885 s";
    open("MineLayer_init");
    tap("SMGui22_05");
    EXPECT_TRUE(sees("钥匙不足!"));
    onServer().addGoods(MINE_KEY, 1);
    game.server->keep();
    pass(1.5);
    EXPECT_FALSE(GetIsShowRedPoint_JK() || director().scene()->child("claimPoint")->visible) << "a key takes 500";
    const int64_t money = basic().Money;
    tap("SMGui22_05");
    until("当前只可领取44金币");
    tap("确定");
    until("领取金币成功");
    EXPECT_EQ(basic().Money, money + 44);
    EXPECT_EQ(heldCount(MINE_KEY), 0);
    hostClock.advance(double(getAutoMineTime() - 3));
    until("当前储存：11", 5);
    driver.back();
    pass(.2);
    EXPECT_TRUE(openedTab(TAB_MARCH));

    onServer().addGoods(MINE_KEY, 1);
    onServer().event(COOL_MINE_STORAGE)->Flag[MINE_HELD] = MINE_KEY_TAKES;
    game.server->keep();
    open("MineLayer_init");
    EXPECT_TRUE(GetIsShowRedPoint_JK() && director().scene()->child("claimPoint")->visible);
}

TEST_F(Conquest, AFriendShortensATreasureHuntAndTheOpenDialogShowsIt) {
    openMine();
    const int64_t helper = game.server->population.simulated(5)->id;
    onServer().friends.add({.FriendId = helper, .FriendName = "鲍叔牙", .FriendFace = 2});
    game.server->keep();
    tap("SMGui22_02");
    pass(.5);
    tap("开始寻宝");
    until("后开启");
    tap("邀请好友");
    pass(.5);
    tap("求助");
    until("已发送");
    driver.back();
    pass(62);
    EXPECT_NEAR(double(currentHunt().seconds), 3600 - 900 - 63, 3);
    hostClock.advance(double(currentHunt().seconds));
    GetBasicInfo().JustCheckNet();  // at the first request, the server pays for the time that the clock has skipped
    until("领取宝藏", 5);
    const int64_t money = basic().Money;
    tap("领取宝藏");
    until("领取成功");
    EXPECT_EQ(basic().Money, money + 100);
    EXPECT_EQ(currentHunt().left, 4);
}

}  // namespace
