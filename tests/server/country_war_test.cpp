// The country war: routes, marches, attacks, and its week.
#include "guild/war/war_map.h"
#include "server_test.h"

TEST(WarMap, RoutesAreTheShortestInAFixedOrder) {
    const std::pair<std::pair<int, int>, std::vector<int>> cases[] = {
        {{1, 21}, {1, 19, 17, 18, 21}}, {{5, 21}, {5, 6, 7, 8, 21}},         {{21, 5}, {21, 8, 7, 6, 5}},
        {{1, 5}, {1, 2, 3, 4, 5}},      {{7, 12}, {7, 6, 5, 9, 10, 11, 12}}, {{3, 3}, {}},
    };
    for (auto& [ends, route] : cases)
        EXPECT_EQ(getRightPath(ends.first, ends.second), route) << ends.first << " to " << ends.second;
    EXPECT_TRUE(getRightPath(1, 3, [](int city) { return city != 2; }).size() > 3);
    EXPECT_TRUE(getRightPath(1, 3, [](int city) { return city != 3; }).empty());
}

TEST_F(ServerTest, TheCountryWarTakesCitiesAndEndsOnSunday) {
    EXPECT_EQ(ask(SYS_BASIC, "getAllCityInfo"), ERROR_KNOWN);
    ASSERT_EQ(ask(SYS_BASIC, "joinCountryWar"), 0);
    EXPECT_EQ(extra["infos"].size(), 22u);
    // Camp 1 on the first map: from its home 5 to 9, then against 10, which nobody holds.
    player->events[COOL_COUNTRYWAR_COUNTRY].Flag[0] = 1, player->events[COOL_COUNTRYWAR_CITY].Flag[0] = 5;
    EXPECT_EQ(ask(SYS_BASIC, "countryWarMove", 1), -2) << "through foreign land";
    ASSERT_EQ(ask(SYS_BASIC, "countryWarMove", 9), 0);
    EXPECT_EQ(extra["path"], (Value{5, 9}));
    EXPECT_EQ(ask(SYS_BASIC, "countryWarMove", 4), ERROR_KNOWN) << "on the way";
    EXPECT_EQ(ask(SYS_BASIC, "countryWarReadyGo", 10), -2) << "still at home";
    player->events[COOL_COUNTRYWAR_CITY].Flag[0] = 9;
    ASSERT_EQ(ask(SYS_BASIC, "countryWarReadyGo", 10), 0);
    ASSERT_EQ(ask(SYS_BASIC, "countryWarUpload", Value{{"cityId", 10}, {"finish", true}, {"combatType", 10}}), 0);
    EXPECT_EQ(extra["finish"], true);
    EXPECT_EQ(ask(SYS_BASIC, "getAllCityInfo"), 0);
    EXPECT_EQ(extra["infos"]["10"]["country"], 1);
    EXPECT_EQ(extra["records"][0], "1010");
    EXPECT_EQ(extra["merit"], 1);
    EXPECT_FALSE(player->events.has(COOL_COUNTRYWAR_CITYOPEN + 10)) << "it is protected";
    EXPECT_EQ(player->events[COOL_COUNTRYWAR_ATTACK].Flag[0], 9);

    EXPECT_EQ(ask(SYS_BASIC, "countryWarDig", 10), 0);
    EXPECT_EQ(ask(SYS_BASIC, "getCountryWarDailySalary", 12006), 0);
    EXPECT_EQ(ask(SYS_BASIC, "getCountryWarDailySalary", 12006), 2901);
    EXPECT_EQ(basic().Money, 1000 + Repository.Office[41]->Money);

    hostClock.set(1716134400);  // Monday, 2024-05-20 00:00 in UTC+8
    EXPECT_EQ(ask(SYS_BASIC, "joinCountryWar"), -2);
    hostClock.advance(5 * 3600);
    EXPECT_EQ(ask(SYS_BASIC, "joinCountryWar"), 0);
    EXPECT_EQ(extra["infos"]["10"]["country"], 0) << "each war begins anew";
}
