// The town's events. The test begins on a Wednesday noon.
#include "heroes/hero_constants.h"
#include "items/equipment/item_record.h"
#include "modes/mode_rewards.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "quests/task_ids.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"
#include "server/answers/festival.h"
#include "server_test.h"
#include "shop/activities/activity_calendar.h"
#include "shop/activities/activity_rewards.h"
#include "social/mail_record.h"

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
    EXPECT_NE(ask(SYS_BASIC, "GetFundFreeReward", 5), 0) << "500 players have to buy the fund first";
}

TEST_F(ServerTest, AWheelGivesNoPlaceTwiceADay) {
    std::set<int64_t> places;
    for (int spin = 0; spin < 3; ++spin) {
        ASSERT_EQ(ask(SYS_BASIC, "wheelOfFortune", 1), 0);
        EXPECT_FALSE(extra["rewardTab"].empty());
        places.insert(extra["rdm"].get<int64_t>());
        EXPECT_NE(ask(SYS_BASIC, "wheelOfFortune", 1), 0) << "the next spin takes an hour";
        hostClock.advance(3600);
    }
    EXPECT_EQ(places.size(), 3u);
    EXPECT_NE(ask(SYS_BASIC, "wheelOfFortune", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "wheelOfFortune", 2), 0) << "this wheel is for VIPs";
    for (int weekday = 0; weekday < 7; ++weekday)
        for (int wheel : {1, 2})
            for (int slot = 1; slot <= WHEEL_SLOTS; ++slot)
                EXPECT_GT(wheelReward(wheel, slot, serverNow() + weekday * 86400).count, 0);
}

TEST_F(ServerTest, EventsOfADayPayOnceADay) {
    const int64_t stamina = basic().Stamina;
    EXPECT_EQ(ask(SYS_BASIC, "getDailyStamina", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "getDailyStamina", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "getDailyStamina", 2), 0) << "the second meal is in the evening";
    EXPECT_EQ(basic().Stamina, stamina + 60);

    EXPECT_EQ(ask(SYS_BASIC, "DailySign"), 0);
    EXPECT_NE(ask(SYS_BASIC, "DailySign"), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetDailyCostReward", 1), 0);
    player->today(COOL_TODAY_COST_GOLD).value() = 100;
    EXPECT_EQ(ask(SYS_BASIC, "GetDailyCostReward", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetDailyCostReward", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetCostActivityReward", 1), 0) << "the spending event doesn't run";
    hostClock.advance(86400);
    EXPECT_EQ(ask(SYS_BASIC, "DailySign"), 0);
    EXPECT_EQ(player->event(COOL_DAILY_SIGN)->Flag[SIGNED_DAYS], 3);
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

    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", 1, 1, 6), 0);
    basic().RoleLV = 100, player->event(COOL_TOWER_BEST, COOLDOWN_INFI).value() = 12;
    for (int goal = 1; goal <= 6; ++goal) EXPECT_EQ(ask(SYS_BASIC, "superActivityReward", 1, 1, goal), 0) << goal;
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", 1, 1, 6), 0) << "taken";
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", 6, 1, 1), 0) << "opens on the fifth day";
    hostClock.advance(4 * 86400);
    for (int goal = 1; goal <= 4; ++goal) EXPECT_EQ(ask(SYS_BASIC, "superActivityReward", 6, 1, goal), 0) << goal;
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", -1), 0);
    hostClock.advance(3 * 86400);
    EXPECT_EQ(ask(SYS_BASIC, "superActivityReward", -1), 0);
    EXPECT_EQ(extra["mode"], -1);
    EXPECT_EQ(player->goodsCount(510017), 10);
    EXPECT_NE(ask(SYS_BASIC, "superActivityReward", -1), 0);
}

TEST_F(ServerTest, TheEquipmentGoalsCountWhatTheForgeHasRaised) {
    hostClock.advance(2 * ONE_DAY_SEC);
    player->items.add({.UUID = 7001, .DataID = 10024102});
    player->items.add({.UUID = 7002, .DataID = 10010100});
    for (int tab : {1, 2}) EXPECT_NE(ask(SYS_BASIC, "superActivityReward", 4, tab, 1), 0) << tab;
    player->items[7002].Quality = 1, player->items[7002].DataID = 10010101;
    for (int tab : {1, 2}) EXPECT_EQ(ask(SYS_BASIC, "superActivityReward", 4, tab, 1), 0) << tab;
}

TEST_F(ServerTest, EachWeeklyRewardIsPaidOnceAWeek) {
    basic().RoleLV = 30;
    std::map<std::string, int> paid;
    auto twice = [&](const std::string& name, SystemId system, const char* operation, auto... arguments) {
        for (int again = 0; again < 2; ++again) paid[name] += ask(system, operation, arguments...) == 0;
    };
    hostClock.advance(5 * ONE_DAY_SEC);  // the clock goes on to the Monday of a festival
    for (int day = 0; day < 28; ++day, hostClock.advance(ONE_DAY_SEC)) {
        twice("festival day", SYS_BASIC, "fest", 1);
        countSpending(*player, 100), countRecharge(*player, 100);
        twice("festival sign", SYS_BASIC, "festSuperActivityReward", 1, 1, 1);
        twice("festival recharge", SYS_BASIC, "festSuperActivityReward", 2, 1, 2);
        twice("festival spending", SYS_BASIC, "festSuperActivityReward", 3, 1, 2);
        twice("spending", SYS_BASIC, "GetCostActivityReward", 1);
        twice("welfare login", SYS_TASK, "getWelfareReward", WelfareID(1));
        twice("welfare level", SYS_TASK, "getWelfareReward", WelfareID(2));
        twice("welfare unreached", SYS_TASK, "getWelfareReward", WelfareID(11));
        twice("festival shop", SYS_PACKAGE, "buyItemInFestShop", 4);
    }
    EXPECT_GT(paid.extract("festival shop").mapped(), 0);
    const std::map<std::string, int> expected{
        {"festival day", 1},  // one gift and not two, because the player is too new for the first festival
        {"festival sign", 2}, {"festival recharge", 2}, {"festival spending", 2}, {"spending", 2},
        {"welfare login", 4}, {"welfare level", 4},     {"welfare unreached", 0}};
    EXPECT_EQ(paid, expected);
}

TEST_F(ServerTest, TheDiscountShopStartsFreeAndGetsDearer) {
    basic().Gold = 1000, basic().RoleLV = 8;
    EXPECT_NE(ask(SYS_PACKAGE, "buyItemInDiscountShop", 1), 0);
    basic().RoleLV = 9;
    const int64_t held = player->goodsCount(520005);
    for (int64_t left : {1000, 986, 965, 930, 895}) {
        ASSERT_EQ(ask(SYS_PACKAGE, "buyItemInDiscountShop", 1), 0);
        EXPECT_EQ(basic().Gold, left);
    }
    EXPECT_EQ(player->goodsCount(520005), held + 83);
    EXPECT_NE(ask(SYS_PACKAGE, "buyItemInFestShop", 1), 0) << "no festival runs";
}

TEST_F(ServerTest, TheTownsChestsChargeDrawsThatAreNotFree) {
    basic().Gold = 287, basic().Money = 0;
    EXPECT_EQ(ask(SYS_PACKAGE, "lucky", "gold", 1), 0);
    EXPECT_NE(ask(SYS_PACKAGE, "lucky", "gold", 1), 0);
    basic().Gold = 3000, basic().Money = 2000000;
    EXPECT_EQ(ask(SYS_PACKAGE, "lucky", "gold", 10), 0);
    EXPECT_EQ(basic().Gold, 500);
    EXPECT_NE(ask(SYS_PACKAGE, "lucky", "money", 50), 0) << "from role level 60";
    EXPECT_NE(ask(SYS_PACKAGE, "lucky", "mistery", 1), 0) << "the mystery chest is closed";
    player->event(COOL_LUCKY_MISTERY, COOLDOWN_SEC, 60).value() = 110102;
    EXPECT_EQ(ask(SYS_PACKAGE, "lucky", "mistery", 1), 0);
    EXPECT_EQ(basic().Gold, 150);
    EXPECT_EQ(basic().LuckyScore, 12);

    // Each player's first ten draws must bring a hero of three stars.
    auto isOne = [](const Value& card) { return Repository.Card[integer(at(card, 1))]->Star >= 3; };
    for (int n = 0; n < 200; ++n) {
        player->events.remove(COOL_LUCKY_GOLDTEN_FIRST);
        basic().Gold = 2500;
        ASSERT_EQ(ask(SYS_PACKAGE, "lucky", "gold", 10), 0);
        ASSERT_TRUE(std::ranges::any_of(extra["rewardTab"]["card"], isOne)) << extra;
    }
}

TEST_F(ServerTest, AVipSignsTodayTwice) {
    const int64_t money = basic().Money;
    EXPECT_NE(ask(SYS_BASIC, "Sign", 1), 0) << "today isn't signed yet";
    ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0);
    basic().Recharge = 600, basic().Gold = 10;
    ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0) << "the main screen's calendar makes up for a missed day";
    EXPECT_EQ(ask(SYS_BASIC, "Sign", 1), 0) << "today's reward still waits in the town";
    EXPECT_NE(ask(SYS_BASIC, "Sign", 1), 0);
    EXPECT_EQ(basic().Money, money + 200);
    EXPECT_EQ(basic().SignMask1, 3);
}

TEST_F(ServerTest, ARatingDoesNotCostTheNextVersionsGift) {
    ASSERT_EQ(ask(SYS_BASIC, "GetEvaluateReward", GetClientVersion().packed), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetVersionReward"), 0);
    basic().Version -= 1000000;  // the player has rated the version before this one
    EXPECT_EQ(ask(SYS_BASIC, "GetVersionReward"), 0);
    EXPECT_NE(ask(SYS_BASIC, "GetVersionReward"), 0);
}

TEST_F(ServerTest, TheRaceOfStrengthMailsTheReachedTiers) {
    auto prizes = [&] {
        ask(SYS_BASIC, "getChargeInfo");
        return std::ranges::count_if(
            player->mails.all(), [](auto& mail) { return mail.second.content.find("战力比拼") != std::string::npos; });
    };
    basic().RoleLV = 5;
    hostClock.advance(6 * ONE_DAY_SEC);
    EXPECT_EQ(prizes(), 0);
    player->armies[ArmyType_TopStrength].fightStrenth = 30000;
    for (int day = 0; day < 2; ++day) {
        hostClock.advance(ONE_DAY_SEC);
        EXPECT_EQ(prizes(), 2);
    }
}
