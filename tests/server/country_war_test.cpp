// Tests the country war, in which three camps of players fight for cities: routes, marches, attacks, and the war's end
// and new beginning each week.
#include "server/answers/war_world.h"
#include "server_test.h"
#include "social/mail_record.h"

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

namespace {

// The player belongs to camp 1, whose home is city 5. This camp also holds cities 4, 6 and 9; no camp holds 7 and 10.
class WarServer : public ServerTest {
protected:
    WarServer() {
        EXPECT_TRUE(server->takeName(player->id, "廖化"));
        EXPECT_EQ(ask(SYS_BASIC, "joinCountryWar"), 0);
    }

    int64_t& flagOf(CooldownId id) { return player->events[id].value(); }
    void setCity(int index, country_war::City city) {
        country_war::War war(*server);
        war.city(index) = city;
        war.keep();
    }
    void fight(int city, bool won) {
        ASSERT_EQ(ask(SYS_BASIC, "countryWarReadyGo", city), 0);
        ASSERT_EQ(ask(SYS_BASIC, "countryWarUpload", Value{{"cityId", city}, {"finish", won}, {"combatType", 10}}), 0);
        EXPECT_EQ(extra["finish"], won);
        ASSERT_EQ(ask(SYS_BASIC, "getAllCityInfo"), 0);
    }
};

TEST_F(WarServer, AMarchKeepsToTheCampsCities) {
    EXPECT_EQ(ask(SYS_BASIC, "countryWarMove", 1), -2);
    ASSERT_EQ(ask(SYS_BASIC, "countryWarMove", 9), 0);
    EXPECT_EQ(extra["path"], (Value{5, 9}));
    EXPECT_EQ(ask(SYS_BASIC, "countryWarMove", 4), ERROR_KNOWN) << "the player is already marching";
    EXPECT_EQ(ask(SYS_BASIC, "countryWarReadyGo", 10), -2) << "the player is still at home";
}

TEST_F(WarServer, ACityFallsWithItsLastDefender) {
    flagOf(COOL_COUNTRYWAR_CITY) = 9;
    setCity(10, {3, 2});
    fight(10, false);
    EXPECT_EQ(extra["infos"]["10"]["playerCount"], 2);
    fight(10, true);
    EXPECT_EQ(extra["infos"]["10"], (Value{{"country", 3}, {"playerCount", 1}}));
    fight(10, true);
    EXPECT_EQ(extra["infos"]["10"]["country"], 1);
    EXPECT_EQ(extra["records"][0], "1310");
    EXPECT_EQ(extra["merit"], 2);
    EXPECT_EQ(extra["selfRank"], 1);
    EXPECT_EQ(extra["ranks"][0][0]["rank"], 2);
    EXPECT_EQ(extra["tasks"][1]["reached"], 2);
    EXPECT_FALSE(player->events.has(COOL_COUNTRYWAR_CITYOPEN + 10)) << "the fallen city is protected";
    EXPECT_EQ(flagOf(COOL_COUNTRYWAR_ATTACK), 7);
}

TEST_F(WarServer, AnotherDefenderReplacesABeatenOne) {
    flagOf(COOL_COUNTRYWAR_CITY) = 9;
    setCity(10, {3, 8});
    std::set<int64_t> beaten;
    for (int n = 0; n < 4; ++n) {
        const int64_t first = country_war::War(*server).defenderOf(10);
        fight(10, false);
        EXPECT_EQ(country_war::War(*server).defenderOf(10), first) << "an unbeaten defender stays";
        fight(10, true);
        EXPECT_TRUE(beaten.insert(first).second);
        EXPECT_NE(country_war::War(*server).defenderOf(10, 7), first) << "a beaten defender doesn't come back";
    }
}

// In the country war, the player's camp starts with four cities. This number hardly changes within two hours.
TEST_F(WarServer, TheLastTaskCountsHeldCitiesEachHour) {
    hostClock.advance(2 * 3600 + 600);
    ASSERT_EQ(ask(SYS_BASIC, "getAllCityInfo"), 0);
    EXPECT_NEAR(extra["tasks"][3]["reached"].get<double>(), 2 * 4, 3);
}

TEST_F(WarServer, ACampsTaskStaysReachedInAnotherCamp) {
    country_war::War war(*server);
    war.conquests = {0, 1200, 900, 900};
    war.keep();
    ASSERT_EQ(ask(SYS_BASIC, "getAllCityInfo"), 0);
    flagOf(COOL_COUNTRYWAR_COUNTRY) = 2;
    ASSERT_EQ(ask(SYS_BASIC, "getAllCityInfo"), 0);
    EXPECT_EQ(extra["tasks"][3]["reached"], 1200);
    EXPECT_EQ(ask(SYS_BASIC, "getCountryWarTaskReward", 4), 0);
}

TEST_F(WarServer, HomesAndProtectedCitiesCannotBeAttacked) {
    setCity(11, {1, 3}), setCity(10, {3, 3, serverNow() + 60});
    flagOf(COOL_COUNTRYWAR_CITY) = 11;
    EXPECT_EQ(ask(SYS_BASIC, "countryWarReadyGo", 12), WAR_CITY_IS_HOME);
    EXPECT_EQ(ask(SYS_BASIC, "countryWarReadyGo", 10), WAR_CITY_PROTECTED);
    EXPECT_EQ(ask(SYS_BASIC, "prepareToAttack", 10), -1);
    hostClock.advance(60);
    EXPECT_EQ(ask(SYS_BASIC, "prepareToAttack", 10), 0);
    EXPECT_EQ(extra["defendPlayers"].size(), 3u);
    flagOf(COOL_COUNTRYWAR_ATTACK) = 0;
    EXPECT_EQ(ask(SYS_BASIC, "countryWarReadyGo", 10), -1);
}

TEST_F(WarServer, AnAbsentPlayerIsSentHomeFromAFallenCity) {
    setCity(20, {1, 3});  // puts the player's camp into a city next to the home of camp 2, which will conquer it
    flagOf(COOL_COUNTRYWAR_CITY) = 20;
    hostClock.advance(4 * 86400);
    ASSERT_EQ(ask(SYS_BASIC, "getAllCityInfo"), 0);
    EXPECT_EQ(extra["records"].size(), 20u);
    EXPECT_EQ(flagOf(COOL_COUNTRYWAR_DEFENCE), 0);
    EXPECT_EQ(flagOf(COOL_COUNTRYWAR_CITY), 5);
    for (auto [home, camp] : {std::pair{"5", 1}, {"1", 2}, {"12", 3}}) EXPECT_EQ(extra["infos"][home]["country"], camp);
}

TEST_F(WarServer, ASiegeShowsItsLogAndAFightUnderWay) {
    setCity(10, {3, 4});
    flagOf(COOL_COUNTRYWAR_CITY) = 9;
    fight(10, false);
    for (int times = 0; times < 3; ++times) ASSERT_EQ(ask(SYS_BASIC, "prepareToAttack", 10), 0);
    EXPECT_EQ(player->notes["later"].size(), 1u) << "one siege, one timer";
    EXPECT_EQ(extra["matches"].size(), 1u);
    ASSERT_EQ(extra["battleLogs"].size(), 1u);
    EXPECT_EQ(extra["battleLogs"][0]["name1"], player->base->playerName);

    setCity(10, {3, 0});
    fight(10, false);
    EXPECT_EQ(country_war::War(*server).city(10).log[0]["name2"], "成都")
        << "the empty city is named instead of a defender";
}

TEST_F(WarServer, EachCampHasItsOwnMark) {
    EXPECT_EQ(ask(SYS_BASIC, "markCity", 7), ERROR_KNOWN);
    basic().unionPost = 1;
    ASSERT_EQ(ask(SYS_BASIC, "markCity", 7), 0);
    EXPECT_EQ(country_war::War(*server).info(1)["infos"]["markedCity"], 7);
    EXPECT_EQ(country_war::War(*server).info(2)["infos"]["markedCity"], 0);
}

TEST_F(WarServer, DevelopingTasksAndTheSalaryPayOnce) {
    const int64_t money = basic().Money, gold = basic().Gold;
    EXPECT_EQ(ask(SYS_BASIC, "countryWarDig", 1), ERROR_KNOWN);
    for (int64_t code : {0, 0, 0, int(ERROR_KNOWN)}) EXPECT_EQ(ask(SYS_BASIC, "countryWarDig", 6), code);
    EXPECT_EQ(ask(SYS_BASIC, "getCountryWarTaskReward", 1), 0);
    EXPECT_EQ(ask(SYS_BASIC, "getCountryWarTaskReward", 1), ERROR_KNOWN) << "four cities of five";
    player->notes["warMerit"] = 19;  // merit for the second-lowest office in the country war
    EXPECT_EQ(ask(SYS_BASIC, "getCountryWarDailySalary", 12006), 0);
    EXPECT_EQ(ask(SYS_BASIC, "getCountryWarDailySalary", 12006), 2901);
    EXPECT_EQ(basic().Money, money + 300 + 10000 + 150);
    EXPECT_EQ(basic().Gold, gold + 3);
}

TEST_F(WarServer, TheShopSellsForDiamondsAndNeverRunsOut) {
    basic().Gold = 124;
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", 701001), 0);
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", 701001), 0);
    EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", 701001), 401);
    EXPECT_EQ(basic().Gold, 14);
    EXPECT_EQ(player->goodsCount(520002), 40);
}

TEST_F(WarServer, AWarEndsOnSundayAndTheNextBeginsOnMonday) {
    flagOf(COOL_COUNTRYWAR_CITY) = 9;
    fight(10, true);
    hostClock.set(1716134400);  // the country war ends on Monday, 2024-05-20, at 00:00 in UTC+8
    EXPECT_EQ(ask(SYS_BASIC, "joinCountryWar"), -2);
    hostClock.advance(5 * 3600);
    EXPECT_EQ(ask(SYS_BASIC, "joinCountryWar"), 0);
    EXPECT_EQ(extra["infos"]["10"]["country"], 0);
    EXPECT_EQ(extra["merit"], 1);
    EXPECT_EQ(extra["weekMerit"], 0);
}

TEST_F(WarServer, AWarEndsOnSundayAlsoAfterTheClockWasSetBack) {
    const int64_t sunday = country_war::War(*server).ends;
    server->catchUpFor(*player);
    for (int64_t hours : {8, -8}) {
        hostClock.advance(double(hours * 3600));
        server->catchUpFor(*player);
    }
    EXPECT_EQ(country_war::War(*server).ends, sunday);
    ASSERT_EQ(ask(SYS_BASIC, "getAllCityInfo"), 0);
    EXPECT_EQ(player->events[COOL_COUNTRYWAR_COUNTRY].EndTime, sunday);
}

TEST_F(WarServer, PrizesAreMailedToAFewPlayersEachSecond) {
    std::vector<ServerPlayer*> fighters{player};
    while (fighters.size() < 12) fighters.push_back(&server->standIn("壮士" + std::to_string(fighters.size())));
    country_war::War war(*server);
    for (ServerPlayer* one : fighters) war.members[one->id] = {1, 1000};
    war.keep();
    auto letters = [&] {
        std::vector<int64_t> counts;
        for (ServerPlayer* one : fighters)
            counts.push_back(std::ranges::count_if(one->mails.all(), [](auto& mail) {
                return mail.second.content.find("国战排名奖励") != std::string::npos;
            }));
        std::ranges::sort(counts);
        return counts;
    };
    hostClock.set(1716134400 + 5 * 3600);  // on Monday at 05:00, the next country war has begun
    country_war::warGoesOn(*server);
    EXPECT_EQ(letters(), (std::vector<int64_t>{0, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1}));
    for (int seconds = 0; seconds < 2; ++seconds) country_war::warGoesOn(*server);
    EXPECT_EQ(letters(), std::vector<int64_t>(12, 1));
}

}  // namespace
