// The server's side of the older campaign, endless tower and arena, and of the rankings.
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/march_mgr.h"
#include "modes/challenges/older/climb_rules.h"
#include "quests/task_ids.h"
#include "runtime/game_clock.h"
#include "server/answers/welfare.h"
#include "server_test.h"

class OlderModes : public ServerTest {
protected:
    Value checkValue() {
        return Value{player->armies.read(ArmyType_Normal)->fightStrenth * 3 + 7, Value::array({1001})};
    }
};

TEST_F(OlderModes, AStageCostsStaminaAndTeachesItsOwnLineUp) {
    basic().RoleLV = 10, basic().StaminaUpTime = 0;
    const int64_t stamina = basic().Stamina, stage = basic().MaxMap;
    ASSERT_EQ(ask(SYS_ARMY, "setCard", "update", ArmyType_Campaign, 1001), 0);
    ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
    ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
    EXPECT_EQ(basic().Stamina, stamina - 12) << "nothing has grown back in between";
    ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + 1001}, {"finish", true}}), 0);
    EXPECT_TRUE(player->cards[1001].Exp > 0 || player->cards[1001].Level > 1);
    EXPECT_EQ(basic().MaxMap, stage);
    EXPECT_NE(ask(SYS_MAP, "readyGo", 200101, 2), 0) << "the elite mode is shut";
}

TEST_F(OlderModes, TheLastEliteChapterOpensWithTheLastStage) {
    EXPECT_EQ(lastOpenChapter({{1020, {1020}}}, 2), 0);
    EXPECT_EQ(lastOpenChapter({{1045, {1045}}}, 2), 3);
    EXPECT_EQ(lastOpenChapter({{1045, {.mapId = 1045, .honorPve = 1}}}, 2), 4);
}

TEST(OlderExpedition, EnemiesFollowTheRoleLevel) {
    for (auto [stage, role, level] : {std::array{1015, 59, 74}, {1015, 60, 60}, {1001, 5, 1}, {100005, 5, 2}})
        EXPECT_EQ(getMarchEnemyLv(stage, role), level) << stage << " at " << role;
}

TEST_F(OlderModes, TheEndlessTowerIsClimbedResetAndSwept) {
    basic().Money = 100000, basic().Gold = 1000;
    auto floor = [&] { return player->event(COOL_ENDLESSTOWER_CLIMB)->Flag[CLIMB_FLOOR]; };
    for (int time = 1; time <= 4; ++time) EXPECT_EQ(ask(SYS_BASIC, "inspire", 1) == 0, time <= 3);
    for (int time = 1; time <= 3; ++time) EXPECT_EQ(ask(SYS_BASIC, "towerReadyGo", 1, 0, 0), time <= 2 ? 0 : -2);
    ASSERT_EQ(ask(SYS_BASIC, "towerUpload", 1, true, 0, 0, checkValue()), 0);
    EXPECT_EQ(ask(SYS_BASIC, "towerReward"), 0);
    EXPECT_NE(ask(SYS_BASIC, "towerReward"), 0);
    EXPECT_EQ(floor(), 2);
    EXPECT_EQ(player->event(COOL_ENDLESSTOWER_FLOOR)->Flag[0], 0) << "the challenge tower stays";

    EXPECT_EQ(ask(SYS_BASIC, "resetTower"), 0);
    EXPECT_NE(ask(SYS_BASIC, "resetTower"), 0);
    EXPECT_EQ(floor(), 1);
    ASSERT_EQ(ask(SYS_BASIC, "towerClean", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "towerClean", 0, 0), 0) << "it still runs";
    EXPECT_EQ(ask(SYS_BASIC, "towerClean", 0, climbFloor(1).SweepDiamond), 0);
    EXPECT_EQ(floor(), 2);
}

TEST_F(OlderModes, AVictoryTakesTheRankOnce) {
    basic().Gold = 100;
    EXPECT_NE(ask(SYS_BASIC, "PVPReadyGo", 1, 1), 0) << "out of reach";
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9000, 1), 0);
    EXPECT_EQ(basic().rank, 10001);
    for (int time = 0; time < 2; ++time)
        ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", Value{{"finish", true}}, 0, checkValue()), 0);
    EXPECT_EQ(basic().rank, 9000);
    EXPECT_EQ(extra["rankChange"], 1001);
    EXPECT_EQ(basic().pvpNextTime, serverNow() + 300);
    EXPECT_NE(ask(SYS_BASIC, "PVPReadyGo", 8500, 1), 0);
    EXPECT_EQ(ask(SYS_BASIC, "resetPVPTime"), 0);
    EXPECT_EQ(basic().Gold, 90);

    EXPECT_NE(ask(SYS_BASIC, "pvpReward", 2), 0);
    for (int segment = 1; segment <= 3; ++segment) EXPECT_EQ(ask(SYS_BASIC, "pvpReward", segment) == 0, segment <= 2);
    EXPECT_EQ(ask(SYS_BASIC, "pvpScore", -1), 0);
    EXPECT_NE(ask(SYS_BASIC, "pvpScore", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "pvpScore", 2), 0);

    ASSERT_EQ(ask(SYS_BASIC, "rankInfo", 0, 1, 50), 0);
    EXPECT_EQ(extra[1]["3"].size(), 51u);
    EXPECT_EQ(extra[1]["3"]["selfData"]["rank"], 9000);
}

TEST_F(OlderModes, EachOfTheBestIsWorshippedOnceADay) {
    EXPECT_EQ(ask(SYS_BASIC, "PVPReadyGo", 3, 2), 0);
    EXPECT_NE(ask(SYS_BASIC, "PVPReadyGo", 3, 2), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", false, 3), 0);
    EXPECT_EQ(extra["addMoney"], 18000);
}

TEST_F(OlderModes, FightsAndSweepsCountForTheWelfare) {
    auto counted = [&](WelfareDeed deed) { return player->tasks[WelfareID(deed)].Have; };
    basic().RoleLV = 30, basic().Money = 1000000, basic().Gold = 1000, basic().Recharge = 1000000;
    basic().TowerHistory = 3, basic().HistoryMarch = 1002;
    hostClock.advance(5 * ONE_DAY_SEC);  // to Monday
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9000, 1), 0);
    for (int time = 0; time < 2; ++time)
        ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", Value{{"finish", true}}, 0, checkValue()), 0);
    EXPECT_EQ(counted(WELFARE_ARENA), 1);

    ASSERT_EQ(ask(SYS_BASIC, "towerClean", 1), 0);
    hostClock.advance(3600);
    ASSERT_EQ(ask(SYS_BASIC, "towerClean", 0, 0), 0);
    ASSERT_EQ(ask(SYS_BASIC, "towerReadyGo", 4, 0, 0), 0);
    ASSERT_EQ(ask(SYS_BASIC, "towerUpload", 4, true, 0, 0, checkValue()), 0);
    EXPECT_EQ(counted(WELFARE_TOWER), 4);

    ASSERT_EQ(ask(SYS_MARCH, "clean"), 0);
    EXPECT_EQ(counted(WELFARE_EXPEDITION), 2);
}

TEST_F(OlderModes, TheExpeditionPaysDoubleOnASpendingWeeksSaturday) {
    constexpr int BEATEN = 1;
    basic().RoleLV = 30;
    auto paidAfter = [&](int days) {
        hostClock.advance(days * ONE_DAY_SEC);
        ask(SYS_BASIC, "getChargeInfo");  // turns the day
        player->march[1001].IsGet = BEATEN;
        const int64_t before = basic().Money;
        server->random.seed(1);
        EXPECT_EQ(ask(SYS_MARCH, "reward", 1001), 0);
        return basic().Money - before;
    };
    const int64_t onFriday = paidAfter(2);
    EXPECT_GT(onFriday, 0);
    EXPECT_EQ(paidAfter(1), 2 * onFriday);
    EXPECT_EQ(paidAfter(7), onFriday) << "a festival's Saturday";
}
