// The match-3 map as a player uses it. Levels are begun and ended here, but not played.
#include "dialogs/data_notices.h"
#include "engine/director.h"
#include "engine/label.h"
#include "host/clock.h"
#include "host/settings.h"
#include "login/live_update.h"
#include "login/version_check.h"
#include "profile/cooldown.h"
#include "profile/player_base.h"
#include "puzzle/level_record.h"
#include "puzzle/level_requests.h"
#include "puzzle/level_run.h"
#include "puzzle/map/map_screen.h"
#include "puzzle/map/popups.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "runtime/client_version.h"
#include "runtime/device_id.h"
#include "runtime/local_data.h"
#include "runtime/shown_id.h"
#include "runtime/user_default.h"
#include "server/answers/friends.h"
#include "server/server.h"
#include "shop/pocket_money.h"
#include "social/social_mgr.h"
#include "tests/puzzle/puzzle_game_test.h"
#include "ui/window_stack.h"

namespace puzzle {

class PuzzleMap : public PuzzleGameTest {
protected:
    void comeBack(double seconds) {
        game.reopen(seconds);
        until("开始游戏");
        tap("开始游戏");
        ASSERT_TRUE(until(isMapOpen)) << screen();
        pass(1);
        closeSignIn();
    }
    void standAtFirstGate() {
        enterPuzzle();
        give("mBasicInfo", "MaxMap", 1040);
        give("mBasicInfo", "StarCount", 98);
        startPuzzleLevel(1040);
        pass(0.2);
        levelInfoWriteIntoFile({{"wayPoint", 1040}, {"PVEScore", MapCondition(1040)->starCondition[0]}});
        uploadLevelRecord();
        pass(0.2);
        open("showTimeChannelTipView", 1);
        EXPECT_TRUE(sees("02:59:5") || sees("03:00:00")) << screen();
        tap("提前开启");
        EXPECT_TRUE(sees("需收集1颗星开启时光隧道"));
    }
    void playLevel(int64_t wayPoint, int64_t score) {
        open("popUpGateWayView", wayPoint);
        tap("XCmenuhomepageSelector27_05");
        pass(2);
        open("showLevelResult", score);
        until(score > 0 ? "继续" : "再试一次");
    }
    void pay(bool confirms = true) {
        tap("话费支付");
        pass(0.3);
        tap(confirms ? "pay" : "cancel");
        pass(2);
    }
};

TEST_F(PuzzleMap, AResultThatWasNotAnsweredIsSentAtTheNextLoginAndPaidOnce) {
    enterPuzzle();
    const int64_t money = basic().Money;
    startPuzzleLevel(1001);
    pass(0.2);
    levelInfoWriteIntoFile({{"wayPoint", 1001}, {"PVEScore", MapCondition(1001)->starCondition[0]}});
    for (int login = 0; login < 2; ++login) {
        comeBack(1);
        EXPECT_EQ(std::tuple(basic().MaxMap, basic().Money), std::tuple(1002, money + 300));
        EXPECT_TRUE(Lua_ReadData("LevelRecord.d").is_null());
    }
}

TEST_F(PuzzleMap, AResultIsSentByItsOwnPlayerUntilTheServerHasIt) {
    enterPuzzle();
    const auto keptAfterSending = [this] {
        uploadLevelRecord();
        pass(0.2);
        return !Lua_ReadData("LevelRecord.d").is_null();
    };
    ++g_client.status.playerId;
    levelInfoWriteIntoFile({{"wayPoint", 1001}, {"PVEScore", 9000}});
    --g_client.status.playerId;
    EXPECT_TRUE(keptAfterSending());

    levelInfoWriteIntoFile({{"wayPoint", 1001}, {"PVEScore", 9000}});
    levelUploadAnswered(500, {});
    EXPECT_FALSE(Lua_ReadData("LevelRecord.d").is_null()) << "a refusal keeps it";
    showIdTo("http://friend.example:42001");  // an older server is known by its address
    EXPECT_TRUE(keptAfterSending()) << "the result belongs to the player's own world";
    levelInfoWriteIntoFile({{"wayPoint", 1002}, {"PVEScore", 9000}});
    EXPECT_EQ(field(Lua_ReadData(serverPrefix() + "LevelRecord.d"), "wayPoint"), 1002);
    showIdTo("");
    EXPECT_EQ(field(Lua_ReadData("LevelRecord.d"), "wayPoint"), 1001) << "each server has a result of its own";
    EXPECT_FALSE(keptAfterSending());
}

TEST_F(PuzzleMap, AnActivityThatHasReachedItsEndCountsOnceHoweverThePlayerLeavesIt) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1030);
    give("mBasicInfo", "Gold", 1000);
    int64_t total = 0;
    enum { FIRST_MOVE, OFFER, BONUS_TIME, PAID_MOVE, PAID_MOVE_QUIT };
    for (int closedAt : {FIRST_MOVE, OFFER, BONUS_TIME, PAID_MOVE, PAID_MOVE_QUIT, FIRST_MOVE}) {
        startPuzzleLevel(ENERGY_LEVEL);
        begin(ENERGY_LEVEL);
        if (closedAt != FIRST_MOVE) {
            level().combat.pCRecords[0].Index = 50;
            level().combat.step = level().combat.gateStep - 1;
            open("followHint");
            until("结束");
            if (closedAt == BONUS_TIME) tap("结束"), until("奖励时间");
            if (closedAt >= PAID_MOVE) {
                tap("XCmenuhomepageSelector17_16");
                until([] { return level().isAtRest(); });
                level().combat.pCRecords[0].Index = 60;
                open("followHint");
                until([] { return level().isAtRest(); });
            }
            total += level().combat.pCRecords[0].Index;
        }
        if (closedAt == FIRST_MOVE || closedAt == PAID_MOVE_QUIT) {
            driver.back();
            EXPECT_EQ(sees("本次成绩不计"), closedAt == FIRST_MOVE) << screen();
        }
        if (closedAt == PAID_MOVE_QUIT) {
            tap("XCmenuhomepageSelector17_05");
            until("本周累计：" + std::to_string(total));
        }
        for (int login = 0; login < 2; ++login) {
            comeBack(1);
            EXPECT_EQ(flagOfEvent(COOL_STARWAR_LEVEL_REWARD, totalFlag(BY_COLLECTED)), total) << closedAt;
        }
    }
}

// The rewards of an activity end with the week.
TEST_F(PuzzleMap, RedPointsLeadToAnActivitysReward) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1036);
    give("mCooldownMgr", "EndTime", gameTime() + ONE_DAY_SEC, COOL_WEEKENDACT_SCORE_REWARD);
    give("mCooldownMgr", "Flag" + std::to_string(totalFlag(BY_COLLECTED) + 1), 150, COOL_WEEKENDACT_SCORE_REWARD);
    give("mCooldownMgr", "Flag2", 1, COOL_STARWAR);
    auto isLit = [](const char* point) { return director().scene()->child(point)->visible; };
    pass(1);
    EXPECT_TRUE(isLit("weekendPoint") && !isLit("starWarPoint"));
    EXPECT_FALSE(isLit("weekendPlays")) << "the number of free plays would hide the red point";
    open("gui32_init");
    EXPECT_TRUE(isLit("ladder2_point") && !isLit("ladder1_point"));
    tap("收集金币");
    tap("领取");
    pass(1);
    EXPECT_FALSE(isLit("ladder2_point") || isLit("weekendPoint"));
    EXPECT_TRUE(isLit("weekendPlays"));
}

TEST_F(PuzzleMap, OnlyTheFirstPackOfDiamondsIsDoubledAndNoneComesTwice) {
    enterPuzzle();
    open("win07_1_init", 3);
    give("mBasicInfo", "Gold", 7);
    pass(.1);
    EXPECT_TRUE(sees("现有7")) << screen();
    give("mBasicInfo", "Gold", 0);
    for (auto [confirms, diamonds] : {std::pair{false, 0}, {true, 252}, {true, 378}}) {
        open("win07_1_init", 3);
        tap("XCmenuhomepageSelector07_10");
        pay(confirms);
        EXPECT_EQ(basic().Gold, diamonds);
    }
    comeBack(1);
    EXPECT_EQ(basic().Gold, 378);
}

TEST_F(PuzzleMap, WhoLacksDiamondsIsOfferedADoubledPackAsLongAsThereIsOne) {
    enterPuzzle();
    const auto offers = [this](int lacking, const char* pack, const char* channel = "") {
        settings().set("Channel", channel);
        open("win07_1_init", 3, lacking);
        EXPECT_TRUE(sees(pack)) << lacking << channel << screen();
    };
    offers(212, "270×2蓝钻", Channel_Unicom3Net);  // sells no pack of 126
    offers(253, "270×2蓝钻");
    for (int lacking : {200, 212}) offers(lacking, "126×2蓝钻");
    tap("XCmenuhomepageSelector07_10");
    pay();
    EXPECT_EQ(basic().Gold, 252);
    offers(200, "270蓝钻");
    offers(212, "212蓝钻");
}

TEST_F(PuzzleMap, NoSkipsAreSoldWhereTheButtonsThatUseThemStand) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1012);
    give("mBasicInfo", "Gold", 500);
    open("popUpGateWayView", 1012);
    const Rect ask = director().scene()->child("jump")->boundsInScene();
    tap("跳关");
    const Rect jump = director().scene()->child("question")->parent()->child("jump")->boundsInScene();
    tap("跳过此关");
    until([this] { return basic().MaxMap == 1013; });
    pass(5);
    for (Vec2 place :
         {Vec2{jump.x + 2, jump.centre().y}, {jump.x + jump.w - 2, jump.centre().y}, {ask.centre().x, ask.y + 2}}) {
        open("buyJumpNumLayerInit");
        EXPECT_TRUE(sees("跳关次数不足"));
        driver.touch(place);
        pass(1);
        EXPECT_EQ(basic().Gold, 500) << place.x << " " << place.y;
    }
}

TEST_F(PuzzleMap, TheLevelBehindAShutGateLeadsToTheGate) {
    standAtFirstGate();
    tap("XCmenuhomepageSelector02_01");
    tap("42");
    EXPECT_TRUE(sees("先通过前面的关卡吧") && !sees("提前开启")) << screen();
    tap("41");
    EXPECT_TRUE(sees("提前开启")) << screen();
}

TEST_F(PuzzleMap, AGateOpensAfterItsPayment) {
    standAtFirstGate();
    tap("立即开启");
    pay();
    until("时光隧道已开启");
    tap("确定");
    until("第41关");
}

TEST_F(PuzzleMap, AGatesCountdownGoesOnWhileTheGameIsClosed) {
    standAtFirstGate();
    comeBack(10801);
    // After a login the map shows last week's champion, and perhaps an offer.
    for (int windows = 0; windows < 2 && !driver.reaches("XCmenuhomepageSelector27_70"); ++windows)
        driver.back(), pass(0.5);
    tap("XCmenuhomepageSelector27_70");
    until("时光隧道已开启");
    EXPECT_EQ(basic().MaxMap, 1041);
}

TEST_F(PuzzleMap, AGateWhoseCountdownEndsIsNoLongerSold) {
    standAtFirstGate();
    const int64_t pocketMoney = valueOfEvent(COOL_POCKET_MONEY);
    tap("立即开启");
    hostClock.advance(10801);
    pass(1.5);
    until([] { return CheckNetConnected(); });
    pay();
    EXPECT_EQ(valueOfEvent(COOL_POCKET_MONEY), pocketMoney);
    EXPECT_FALSE(sees("立即开启")) << screen();
    tap("开启");
    until("时光隧道已开启");
}

TEST_F(PuzzleMap, AGateOpensWithThreeFriends) {
    standAtFirstGate();
    tap("求助好友");
    tap("发出求助");
    EXPECT_TRUE(sees("请先勾选好友")) << screen();
    for (const char* answer : {"求助已发出", "这些好友已经求助过了"}) {
        pass(1);  // a second toast within a second isn't shown
        tap("XCmenuhomepageSelector05_02");
        tap("发出求助");
        until(answer, 1);
        tap("求助好友");
    }
    for (int row = 1; row <= 3; ++row) tap("XCmenuhomepageSelector05_02", row);
    tap("发出求助");
    const int64_t pocketMoney = valueOfEvent(COOL_POCKET_MONEY);
    tap("立即开启");
    pass(11);  // the friends come while the player is paying
    pay();
    EXPECT_EQ(valueOfEvent(COOL_POCKET_MONEY), pocketMoney);
    driver.back();
    tap("XCmenuhomepageSelector27_70");
    tap("一起开启");
    until("时光隧道已开启");
    EXPECT_EQ(basic().MaxMap, 1041);
}

TEST_F(PuzzleMap, ARescueThatEndsWhileItsWindowIsOpenIsOnlyRestartedIfThePlayerConfirms) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1008);
    give("mBasicInfo", "Gold", 500);
    playLevel(1008, 999999);  // begins the rescue missions
    open("gui27Init");
    const int64_t end = gameTime() + 2;
    give("mMissionMgr", "dateEnd", end, 10001);
    for (const char* button : {"前往", "重来"}) {
        open("PuzzleGui20Init");
        until([=] { return gameTime() >= end; });
        tap(button);
        pass(1.5);
        EXPECT_EQ(basic().Gold, 500);
    }
    tap("重来");
    pass(.5);
    EXPECT_EQ(basic().Gold, 410) << screen();
    EXPECT_TRUE(sees("剩24小时")) << screen();
    give("mMissionMgr", "dateEnd", end, 10002);
    pass(1);
    tap("重来");
    EXPECT_TRUE(sees("您在第9关，目标是第24关")) << screen();
}

// The list shows only four of its seven rewards at once.
TEST_F(PuzzleMap, TheNextRewardOfAnActivityStandsAboveTheClaimedOnes) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1040);
    give("mCooldownMgr", "EndTime", gameTime() + ONE_DAY_SEC, COOL_STARWAR_LEVEL_REWARD);
    give("mCooldownMgr", "Flag" + std::to_string(totalFlag(BY_COLLECTED) + 1), 100000, COOL_STARWAR_LEVEL_REWARD);
    open("gui31_init");
    for (int tier = 1; tier <= ActivityEnergyTiers.size(); ++tier) {
        ASSERT_TRUE(driver.reaches("领取")) << tier << screen();
        tap("领取");
        pass(2);
        EXPECT_EQ(flagOfEvent(COOL_STARWAR_LEVEL_REWARD, claimedFlag(BY_COLLECTED)), tier);
    }
}

TEST_F(PuzzleMap, AMarkIsShownEvenIfItsLevelWasPlayedAgainAtOnce) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1030);
    playLevel(1030, 999999);
    tap("再玩一次");
    playLevel(1030, 0);
    tap("返回地图");
    until("再点亮1枚星标");
}

TEST_F(PuzzleMap, AFriendsProgressIsSeenWithoutANewLogin) {
    enterPuzzle();
    ServerPlayer& other = game.server->standIn();
    becomeFriends(*game.server, *game.server->player(g_client.GetPlayerId()), other.id);
    game.server->keep();
    playLevel(1001, 999999);
    const FriendRecord near = GetSocialMgr().units.rbegin()->second;
    game.server->give(other.id, "mBasicInfo", "MaxMap", near.MaxMapId);
    game.server->give(other.id, "mMapMgr", "honorPve", 3, 1001);
    game.server->give(other.id, "mMapMgr", "scorePve", 777770, 1001);
    tap("继续");
    until("第2关");
    pass(.5);
    driver.back();
    // The two friends stand on one level now. A tap spreads them, and they stay so when an answer brings their scores.
    tap(near.FriendName);
    pass(.5);
    open("popUpGateWayView", 1001);
    until("777770", 2);
    driver.back();
    pass(.5);
    for (const std::string& name : {near.FriendName, other.base.read().playerName})
        EXPECT_TRUE(driver.reaches(name)) << name << screen();
}

TEST_F(PuzzleMap, NoEntryPopupOpensOverAWindowOpenedDuringTheFlight) {
    enterPuzzle();
    playLevel(1001, 999999);
    tap("继续");
    pass(0.5);
    tap("背包");
    pass(3);
    driver.back();
    pass(0.5);
    EXPECT_TRUE(sees("商城") && !sees("第2关")) << screen();
}

TEST_F(PuzzleMap, TheEntryPopupPromisesOnlyEnergyThatComesBack) {
    enterPuzzle();
    for (auto [energy, promise] : {std::pair{30, "返还5点"}, {33, "返还2点"}, {40, "消耗5点能量"}}) {
        give("mBasicInfo", "Stamina", energy);
        open("popUpGateWayView", 1001);
        EXPECT_TRUE(sees(promise)) << screen();
        EXPECT_EQ(sees("返还"), energy < 40);
    }
    give("mBasicInfo", "Stamina", 33);
    playLevel(1001, 999999);
    EXPECT_EQ(basic().Stamina, 30);
}

TEST_F(PuzzleMap, TheThirdFailureBringsATipThatChoosesTheFirstProp) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1015);
    give("mBasicInfo", "Money", 11000);
    for (int failures : {2, 3}) {
        LuaUserDefault.setIntegerForKey("Fail1015", failures);
        open("popUpGateWayView", 1015);
        EXPECT_EQ(sees("能降低闯关难度哦"), failures == 3);
    }
    tap("XCmenuhomepageSelector24_08");
    EXPECT_FALSE(sees("能降低闯关难度哦"));
    tap("XCmenuhomepageSelector27_05");
    EXPECT_EQ(basic().Money, 0);
}

TEST_F(PuzzleMap, AnOfferedUpdateHasItsButtonAndAnInstalledOneItsReward) {
    enterPuzzle();
    EXPECT_FALSE(sees("更新"));
    g_currNetVersion = UPDATE_OFFERED;
    pass(1.1);
    tap("更新");
    EXPECT_TRUE(mGuiMgr.CheckGuiExist("updateScene"));

    give("mBasicInfo", "Version", 1);
    Login08_close();
    NEW_SERVER_VERSION = std::to_string(SERVER_VERSION + 1);
    refrshVersionReward();
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("updateScene")) << "a newer version is out";
    comeBack(1);
    tap("Update01_04");
    pass(2);
    EXPECT_FALSE(GetBasicInfo().CheckCodeVersion());
    comeBack(1);
    EXPECT_FALSE(mGuiMgr.CheckGuiExist("updateScene"));
}

TEST_F(PuzzleMap, TheEndlessEnergyIsExplainedUntilThePlayerHasSeenIt) {
    enterPuzzle();
    give("mBasicInfo", "Gold", 150);
    BuyVIP2UseGold();
    until("能量无限中");
    tap("确定");
    tap("XCmenuhomepageSelector01_80");
    comeBack(1);
    EXPECT_TRUE(hasEndlessEnergy());
    EXPECT_FALSE(director().scene()->child("infiniteStaminaTip")->visible);
}

TEST_F(PuzzleMap, WindowsThatStartALevelNoticeTheEndOfEndlessEnergy) {
    enterPuzzle();
    give("mBasicInfo", "MaxMap", 1030);
    for (auto [window, level] :
         {std::pair{"popUpGateWayView", 1001}, {"showFeaturePopup", 1007}, {"popUpGateWayView", 10002}}) {
        game.server->player(game.server->lastPlayer())
            ->events.add(makeCooldown(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, 3, 0, gameTime()));
        give("mBasicInfo", "Money", 1);  // sends the change
        open(window, level);
        EXPECT_TRUE(sees("能量无限")) << screen();
        pass(4);
        EXPECT_TRUE(sees("消耗5点能量")) << screen();
    }
}

TEST_F(PuzzleMap, ALoginThatBoundAGuestsRecordShowsTwoNotices) {
    LoginWexinFlag = "3";
    enterPuzzle();
    EXPECT_TRUE(sees("均已同步到微信账号"));
    tap("Login_weixin_04");
    EXPECT_TRUE(sees("防止进度互相冲突"));
    EXPECT_EQ(LoginWexinFlag, "");
}

TEST_F(PuzzleMap, TheEndPageShowsWhoHasWonTheLastLevel) {
    enterPuzzle();
    const auto topName = [] { return director().scene()->child("topPlayer")->child<Label>("name")->words(); };
    give("mBasicInfo", "MaxMap", 1300);
    EXPECT_EQ(topName(), "暂无人通关");
    give("mMapMgr", "honorPve", 1, 1300);
    begin(1001);
    open("gui27Init");
    EXPECT_EQ(topName(), GetPlayerBase().GetPlayerName());
}

TEST_F(PuzzleMap, TheCardGamesPlayerIsKeptWhileTheMatchThreeModeIsPlayed) {
    enterGame();
    give("mBasicInfo", "Gold", 777);
    enterPuzzle();
    EXPECT_NE(basic().Gold, 777);
    game.reopenAs(false);
    until("开始游戏");
    tap("开始游戏");
    until("挂机");
    EXPECT_EQ(std::tuple(basic().Gold, playsPuzzle()), std::tuple(777, false));
}

}  // namespace puzzle
