// The town's events. The test begins on a Wednesday noon.
#include "heroes/hero_constants.h"
#include "runtime/game_clock.h"
#include "server_test.h"
#include "shop/activities/activity_rewards.h"

TEST_F(ServerTest, TheFundPaysBackByRoleLevel) {
    basic().Gold = 1500, basic().RoleLV = 26;
    EXPECT_NE(ask(SYS_BASIC, "BuyFund"), 0) << "VIP 3 only";
    basic().Recharge = 100000;
    const int64_t buyers = server->fundBuyers();
    ASSERT_EQ(ask(SYS_BASIC, "BuyFund"), 0);
    EXPECT_EQ(basic().Gold, 500);
    EXPECT_EQ(server->fundBuyers(), buyers + 1);
    EXPECT_EQ(ask(SYS_BASIC, "GetFundSelfReward", 2), 0);
    EXPECT_EQ(basic().Gold, 900);
    EXPECT_NE(ask(SYS_BASIC, "GetFundSelfReward", 2), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetFundSelfReward", 3), 0);
    EXPECT_EQ(ask(SYS_BASIC, "GetFundFreeReward", 4), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetFundFreeReward", 5), 0) << "500 have to buy it";
}

TEST_F(ServerTest, AWheelGivesNoPlaceTwiceADay) {
    std::set<int64_t> places;
    for (int spin = 0; spin < 3; ++spin) {
        ASSERT_EQ(ask(SYS_BASIC, "wheelOfFortune", 1), 0);
        EXPECT_FALSE(extra["rewardTab"].empty());
        places.insert(extra["rdm"].get<int64_t>());
        EXPECT_NE(ask(SYS_BASIC, "wheelOfFortune", 1), 0) << "an hour lies between";
        hostClock.advance(3600);
    }
    EXPECT_EQ(places.size(), 3u);
    EXPECT_NE(ask(SYS_BASIC, "wheelOfFortune", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "wheelOfFortune", 2), 0) << "for VIPs";
    for (int weekday = 0; weekday < 7; ++weekday)
        for (int wheel : {1, 2})
            for (int slot = 1; slot <= WHEEL_SLOTS; ++slot)
                EXPECT_GT(wheelReward(wheel, slot, serverNow() + weekday * 86400).count, 0);
}

TEST_F(ServerTest, EventsOfADayPayOnceADay) {
    const int64_t stamina = basic().Stamina;
    EXPECT_EQ(ask(SYS_BASIC, "getDailyStamina", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "getDailyStamina", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "getDailyStamina", 2), 0) << "not before the evening";
    EXPECT_EQ(basic().Stamina, stamina + 60);

    EXPECT_EQ(ask(SYS_BASIC, "DailySign"), 0);
    EXPECT_NE(ask(SYS_BASIC, "DailySign"), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetDailyCostReward", 1), 0);
    player->today(COOL_TODAY_COST_GOLD).Flag[0] = 100;
    EXPECT_EQ(ask(SYS_BASIC, "GetDailyCostReward", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetDailyCostReward", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetCostActivityReward", 1), 0) << "that event doesn't run";
    hostClock.advance(86400);
    EXPECT_EQ(ask(SYS_BASIC, "DailySign"), 0);
    EXPECT_EQ(player->event(COOL_DAILY_SIGN)->Flag[0], 3);
    EXPECT_NE(ask(SYS_BASIC, "GetDailyCostReward", 1), 0) << "nothing spent today";

    EXPECT_EQ(rewardSet(0, 100), 1);
    EXPECT_EQ(rewardSet(0, 8 * 86400), 2);
    EXPECT_EQ(rewardSet(0, 16 * 86400), 3);
    EXPECT_EQ(rewardSet(0, 24 * 86400), 2);
}

TEST_F(ServerTest, TheFirstDaysHaveAHundredGoals) {
    int64_t goals = 0;
    for (int64_t category = 1; category <= 6; ++category)
        for (int64_t tab = 1; const RewardTable* list = goalList(category, tab); ++tab) goals += list->size() - 1;
    EXPECT_EQ(goals, 100);

    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", 1, 1, 1), 0);
    basic().RoleLV = 100, basic().TowerHistory = 3;
    for (int goal = 1; goal <= 9; ++goal) EXPECT_EQ(ask(SYS_BASIC, "superActivityReward", 1, 1, goal), 0) << goal;
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", 1, 1, 9), 0) << "taken";
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", 6, 1, 1), 0) << "opens on the fifth day";
    hostClock.advance(4 * 86400);
    EXPECT_EQ(ask(SYS_BASIC, "superActivityReward", 6, 1, 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", -1), 0);
    hostClock.advance(3 * 86400);
    EXPECT_EQ(ask(SYS_BASIC, "superActivityReward", -1), 0);
    EXPECT_EQ(extra["mode"], -1);
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", -1), 0);
}
