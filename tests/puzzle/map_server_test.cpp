// Tests the rewards and refusals of the server in the match-3 mode.
#include "host/payment.h"
#include "puzzle/sign_in_rules.h"
#include "server/answers/friends.h"
#include "server/answers/puzzle.h"
#include "shop/carrier_products.h"
#include "social/mail_record.h"
#include "tests/server/server_test.h"

namespace puzzle {

class PuzzleServer : public ServerTest {
protected:
    PuzzleServer() { makePuzzlePlayer(*server, *player); }

    int64_t start(int64_t level, Value props = Value::array()) {
        return ask(SYS_MAP, "readyGo", true, level, 1, props);
    }
    int64_t end(int64_t level, int stars) {
        const int score = stars ? MapCondition(level)->starCondition[size_t(stars - 1)] : 0;
        return ask(SYS_MAP, "upload", Value{{"wayPoint", level}, {"PVEScore", score}});
    }
    void win(int64_t level, int stars) {
        basic().Stamina = 30;
        ASSERT_EQ(start(level), 0) << level;
        ASSERT_EQ(end(level, stars), 0) << level;
    }
    int64_t unlock(int way, Value friends = Value::array()) {
        return ask(SYS_BASIC, "MapUnlock", basic().MaxMap, way, friends);
    }
    void standAtFirstGate() {
        basic().MaxMap = 1040;
        basic().StarCount = 98;
        win(1040, 1);
    }
    void wait(double seconds) { hostClock.advance(seconds); }
};

TEST_F(PuzzleServer, ANewStarPaysInFullAndAHeldOneATenth) {
    basic().Money = 0;
    EXPECT_EQ(start(1002), ERROR_INDEX);
    EXPECT_EQ(end(1001, 3), 0) << "no level is open";
    EXPECT_EQ(basic().MaxMap, 1001);

    start(1001), end(1001, 0);
    EXPECT_EQ(std::tuple(basic().Stamina, basic().Money, basic().MaxMap), std::tuple(25, 0, 1001));
    start(1001), end(1001, 2), end(1001, 3);
    EXPECT_EQ(std::tuple(basic().Stamina, basic().Money, basic().MaxMap, basic().StarCount),
              std::tuple(22, 800, 1002, 2));
    start(1001), end(1001, 3);
    EXPECT_EQ(std::tuple(basic().Stamina, basic().Money, basic().MaxMap, basic().StarCount),
              std::tuple(20, 1580, 1002, 3));

    basic().Stamina = 4;
    EXPECT_EQ(start(1002), ERROR_KNOWN);
}

TEST_F(PuzzleServer, ALessonsPropIsFreeOnce) {
    basic().MaxMap = 1010;
    basic().Money = 10999;
    EXPECT_EQ(start(1010, {2}), ERROR_INDEX);
    EXPECT_EQ(start(1010, {1}), 0);
    EXPECT_EQ(start(1010, {1}), ERROR_NOTENOUGH_MONEY);
    basic().Money = 11000;
    EXPECT_EQ(start(1010, {1, 1}), 0);
    EXPECT_EQ(std::tuple(basic().Money, basic().Stamina), std::tuple(0, 20));
}

TEST_F(PuzzleServer, StarsOpenEveryGateUpToTheLastLevel) {
    for (int64_t level = MIN_MAPID; level <= MAX_MAPID; ++level) {
        win(level, 3);
        if (!gateBehind(level)) continue;
        ASSERT_EQ(basic().MaxMap, level);
        ASSERT_EQ(unlock(1), 0) << level;
    }
    EXPECT_EQ(std::tuple(basic().MaxMap, basic().StarCount), std::tuple(1300, 900));
    for (const PlanetKey& key : MapRewardWithKey) EXPECT_EQ(player->goodsCount(key.itemId), 1);
    EXPECT_EQ(player->mails.all().size(), 7u);
}

TEST_F(PuzzleServer, AGateOpensAfterItsTimeWhichAReplayDoesNotRestart) {
    standAtFirstGate();
    for (int way : {1, 2, 3}) EXPECT_EQ(unlock(way), ERROR_KNOWN) << way;
    wait(10800);
    win(1040, 1);
    EXPECT_EQ(unlock(1), ERROR_KNOWN);
    wait(1);
    EXPECT_EQ(unlock(1), 0);
    EXPECT_EQ(std::tuple(basic().MaxMap, player->goodsCount(120000001)), std::tuple(1041, 1));
}

TEST_F(PuzzleServer, AGateCostsDiamondsWhereItIsNotSoldForMoney) {
    standAtFirstGate();
    for (auto [diamonds, code] : {std::pair<int64_t, int64_t>{19, ERROR_NOTENOUGH_GOLD}, {20, 0}}) {
        basic().Gold = diamonds;
        EXPECT_EQ(ask(SYS_BASIC, "MapUnlock", 1040, 2, Value::array(), 0, 0, 1), code);
    }
    EXPECT_EQ(std::tuple(basic().MaxMap, basic().Gold), std::tuple(1041, 0));
}

TEST_F(PuzzleServer, ASkipPassesOneLevelButNotTheGateBehindIt) {
    basic().MaxMap = 1009;
    EXPECT_EQ(ask(SYS_BASIC, "JumpMap"), ERROR_KNOWN);
    basic().MaxMap = 1039;
    EXPECT_EQ(ask(SYS_BASIC, "JumpMap"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "JumpMap"), ERROR_KNOWN) << "the first one was the only one";
    basic().Gold = 150;
    EXPECT_EQ(ask(SYS_BASIC, "BuyJumpNum", 4), ERROR_INDEX);
    EXPECT_EQ(ask(SYS_BASIC, "BuyJumpNum", 3), 0);
    EXPECT_EQ(ask(SYS_BASIC, "JumpMap"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "JumpMap"), ERROR_KNOWN);
    EXPECT_EQ(unlock(1), ERROR_KNOWN);
    EXPECT_EQ(std::tuple(basic().MaxMap, basic().Gold, player->event(COOL_JUMP_MAP)->value()), std::tuple(1040, 0, 2));
}

TEST_F(PuzzleServer, EndlessEnergyLeavesTheDaysFreePlays) {
    basic().MaxMap = 1045;
    player->event(COOL_EVENT_STAMINA_BUY_INFINITE, COOLDOWN_SEC, 3600);
    for (int play = 0; play < 4; ++play) ASSERT_EQ(start(ENERGY_LEVEL), 0);
    wait(3601);
    for (int64_t energy : {30, 30, 30, 25}) {
        ASSERT_EQ(start(ENERGY_LEVEL), 0);
        EXPECT_EQ(basic().Stamina, energy);
    }
}

TEST_F(PuzzleServer, TheWeekendActivityPaysEachLaddersTiersOnceAndAddsUpTheWeeksPlays) {
    basic().MaxMap = 1031;
    basic().Gold = basic().Money = 0;
    for (int collected : {100, 99}) {
        ASSERT_EQ(start(ROAD_LEVEL), 0);
        ask(SYS_MAP, "upload", Value{{"wayPoint", ROAD_LEVEL}, {"PVEScore", 400000}, {"collected", collected}});
    }
    for (int code : {0, -1}) EXPECT_EQ(ask(SYS_BASIC, "GetActivityTier", ROAD_LEVEL, int(BY_COLLECTED)), code);
    for (int code : {0, 0, 0, 0, -1}) EXPECT_EQ(ask(SYS_BASIC, "GetActivityTier", ROAD_LEVEL, int(BY_SCORE)), code);
    EXPECT_EQ(std::tuple(basic().Gold, basic().Money), std::tuple(30, 30000));

    for (const char* ranking : {"getFriendActRank", "getGlobleActRank"}) {
        EXPECT_EQ(ask(SYS_SOCIAL, ranking, ENERGY_LEVEL), 9);
        EXPECT_EQ(ask(SYS_SOCIAL, ranking, ROAD_LEVEL), 12);
        EXPECT_EQ(integer(at(at(extra, 1), 1)), player->id);
    }
    EXPECT_EQ(ask(SYS_SOCIAL, "getFriendLastActRank", ROAD_LEVEL), 12);
    EXPECT_EQ(extra.size(), 3u) << "the friends beyond level 30";
}

TEST_F(PuzzleServer, FriendsMeetInTheWeekendActivitysRankings) {
    ServerPlayer& other = server->standIn();
    makePuzzlePlayer(*server, other);
    becomeFriends(*server, *player, other.id);
    ASSERT_TRUE(server->takeName(player->id, player->base->playerName = "田文"));
    int64_t score = 900000;
    for (ServerPlayer* one : {player, &other}) {
        one->basic->MaxMap = 1031;
        ASSERT_EQ(askAs(*one, SYS_MAP, "readyGo", true, ROAD_LEVEL, 1, Value::array()), 0);
        ASSERT_EQ(askAs(*one, SYS_MAP, "upload", Value{{"wayPoint", ROAD_LEVEL}, {"PVEScore", score += 50000}}), 0);
    }
    auto firstTwo = [&](ServerPlayer& asker, const char* ranking) {
        askAs(asker, SYS_SOCIAL, ranking, ROAD_LEVEL);
        return std::pair(integer(at(at(extra, 1), 1)), integer(at(at(extra, 2), 1)));
    };
    auto bothMeet = [&](std::initializer_list<const char*> rankings) {
        for (const char* ranking : rankings)
            for (ServerPlayer* asker : {player, &other})
                EXPECT_EQ(firstTwo(*asker, ranking), std::pair(other.id, player->id)) << ranking;
    };
    bothMeet({"getFriendActRank", "getGlobleActRank"});
    wait(7 * 86400);
    bothMeet({"getFriendLastActRank", "getGlobleLastActRank"});

    EXPECT_NE(ask(SYS_BASIC, "SendChampionWords", "我是第一"), 0);
    EXPECT_EQ(askAs(other, SYS_BASIC, "SendChampionWords", "我是第一"), 0);
    ask(SYS_BASIC, "GetChampionInfo");
    EXPECT_EQ(std::pair(integer(extra["1"]), text(extra["6"])), std::pair(other.id, std::string("我是第一")));
}

TEST_F(PuzzleServer, LastWeeksRankingStaysAsItIs) {
    player->basic->MaxMap = 1040;
    auto players = [&] { return ask(SYS_BASIC, "GetChampionInfo"), integer(extra["8"]); };
    wait(6 * 86400);
    const int64_t onTuesday = players();
    wait(4 * 86400);
    EXPECT_EQ(players(), onTuesday);
    wait(3 * 86400);
    EXPECT_GT(players(), onTuesday) << "a week later more players have reached the activity's level";
}

TEST_F(PuzzleServer, ALevelsRankingHoldsScoresThatCanBeReached) {
    const auto [weak, middling, great] = MapCondition(1001)->usualScores;
    EXPECT_EQ(ask(SYS_SOCIAL, "getGlobleMapRank", 1001), 10);
    const int64_t best = integer(at(at(extra, 1), 2)), tenth = integer(at(at(extra, 10), 2));
    EXPECT_TRUE(middling < tenth && tenth < best && best <= great) << tenth << " " << best;
}

TEST_F(PuzzleServer, OnlyWhoHasWonTheLastLevelStandsAtItsTop) {
    const auto top = [&] { return ask(SYS_SOCIAL, "getGlobleTopMapPlayer"), integer(field(extra, "PlayerId")); };
    basic().MaxMap = MAX_MAPID;
    EXPECT_EQ(top(), 0);
    win(MAX_MAPID, 1);
    EXPECT_EQ(top(), player->id);
}

TEST_F(PuzzleServer, NothingThatIsSoldForMoneyComesWithoutAReceipt) {
    EXPECT_EQ(ask(SYS_BASIC, "PurchaseRecord", "a", 3, 0, "forged"), ERROR_RESULT);
    EXPECT_EQ(ask(SYS_BASIC, "StoreBuy", 3, 4), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "BuyVIP2"), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "FirstCharge", 2), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "StaminaInfiniteBuy"), ERROR_KNOWN);
    for (auto [operation, what] :
         {std::pair{"gift", 6661}, {"payBuy", 3}, {"Supergift", 110000003}, {"LimitTime", 140000006}})
        EXPECT_EQ(ask(SYS_PACKAGE, operation, what, 1), ERROR_KNOWN) << operation;
}

// Anybody can make receipts for purchases, so the server only remembers those that the player's pocket money has paid
// for.
TEST_F(PuzzleServer, OnlyPaidReceiptsAreRemembered) {
    const auto pay = [&](double yuan) {
        const Payment payment{
            .productId = payCode(4, ROUTE_PLATFORM), .price = yuan, .account = std::to_string(player->id)};
        return ask(SYS_BASIC, "PurchaseRecord", "a", 4, 0, receiptFor(payment));
    };
    EXPECT_EQ(pay(25), 0);
    EXPECT_EQ(pay(25), ERROR_RESULT);
    EXPECT_TRUE(flag(field(extra, "used")));
    EXPECT_EQ(player->notes["paidOrders"].size(), 1u);
}

// The match-3 mode's dialog for a new name shows no price, so a new name must be free there.
TEST_F(PuzzleServer, NamesCostNothing) {
    basic().Gold = 500;
    for (const char* name : {"玄德", "翼德", "子龙"}) EXPECT_EQ(ask(SYS_PLAYER, "SetPlayerName", name), 0);
    EXPECT_EQ(basic().Gold, 500);
}

TEST_F(PuzzleServer, ALimitedRowSellsOutForTheDay) {
    basic().Gold = 1000;
    EXPECT_EQ(ask(SYS_PACKAGE, "buy", 1, 3), REACH_STAMINA_BUY_COUNT);
    EXPECT_EQ(ask(SYS_PACKAGE, "buy", 1, 2), 0);
    EXPECT_EQ(ask(SYS_PACKAGE, "buy", 1, 1), REACH_STAMINA_BUY_COUNT);
    EXPECT_EQ(ask(SYS_PACKAGE, "buy", 15, 1), ERROR_KNOWN) << "its sale hasn't begun";
    EXPECT_EQ(std::tuple(basic().Gold, player->goodsCount(110000001)), std::tuple(700, 10));
}

TEST_F(PuzzleServer, RecommendedFriendsAreAtASimilarLevelAndMakeProgress) {
    basic().MaxMap = 1221;
    EXPECT_EQ(ask(SYS_SOCIAL, "recommandFriend"), 0);
    ASSERT_EQ(extra.size(), 10);
    for (const Value& one : extra) EXPECT_NEAR(int64_t(one["MaxMapId"]), 1221, 50);
    const auto reached = [&, id = int64_t(extra[0]["FriendId"])] { return server->population.profile(id)->puzzleMap; };
    const int64_t today = reached();
    wait(30 * ONE_DAY_SEC);
    EXPECT_GT(reached(), today);
}

TEST_F(PuzzleServer, ARescueThatIsDoneStaysDoneAndAMissedOneIsBoughtAgain) {
    basic().MaxMap = 1008;
    win(1008, 1), win(1009, 1);
    wait(2 * ONE_DAY_SEC);
    win(1009, 1);
    basic().Gold = 30;
    EXPECT_EQ(ask(SYS_MISSION, "GetRewardRescue", 10001), 0);
    EXPECT_EQ(ask(SYS_MISSION, "GetRewardRescue", 10001), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_MISSION, "RestartRescue", 10003), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_MISSION, "RestartRescue", 10002), 0);
    EXPECT_EQ(basic().Gold, 0);
}

TEST_F(PuzzleServer, AMissedSignInIsMadeUpForDiamonds) {
    basic().Money = 0;
    basic().Gold = 7;
    EXPECT_EQ(ask(SYS_BASIC, "DailyWork"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "DailyWork"), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_BASIC, "DailyWorkFix"), ERROR_KNOWN);
    wait(3 * ONE_DAY_SEC);
    EXPECT_EQ(ask(SYS_BASIC, "DailyWork"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "DailyWorkFix"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "DailyWorkFix"), ERROR_NOTENOUGH_GOLD);
    EXPECT_EQ(std::tuple(basic().Money, basic().Gold), std::tuple(1000 + 1100 + 1200, 0));
    EXPECT_TRUE(std::ranges::all_of(player->mails.all(), [](auto& mail) { return mail.second.type != MAIL_TYPE_SYS; }))
        << "the card game's rankings pass him by";
}

TEST_F(PuzzleServer, ASignInReportedDaysLateCountsOnceAndForToday) {
    basic().Money = 0;
    basic().Gold = 100;
    EXPECT_EQ(ask(SYS_BASIC, "Daily", 1, serverNow()), 0);
    wait(3 * ONE_DAY_SEC);
    EXPECT_EQ(ask(SYS_BASIC, "Daily", 2, serverNow() - 2 * ONE_DAY_SEC), 0);
    EXPECT_EQ(puzzleValue(*player, DailyMask), 0b1001);
    EXPECT_EQ(ask(SYS_BASIC, "Daily", 3, serverNow() - ONE_DAY_SEC + 60), ERROR_KNOWN) << "a free make-up";
    EXPECT_EQ(ask(SYS_BASIC, "DailyFix", 3, serverNow()), 0);
    EXPECT_EQ(ask(SYS_BASIC, "DailyFix", 3, serverNow()), ERROR_KNOWN);
    EXPECT_EQ(std::tuple(basic().Money, basic().Gold), std::tuple(1000 + 1100 + 1200, 93));
}

TEST_F(PuzzleServer, AchievementsMustBeReachedAndCodesCountOnce) {
    basic().Gold = 0;
    for (int id = 1; id <= 14; ++id) EXPECT_EQ(ask(SYS_BASIC, "GetachieveAward", id), ERROR_KNOWN) << id;
    basic().MaxMap = 1050;
    win(1050, 1);
    for (auto [id, code] : {std::pair{2, -1}, {4, -1}, {5, 0}, {5, -1}, {6, -1}, {8, 0}, {9, -1}})
        EXPECT_EQ(ask(SYS_BASIC, "GetachieveAward", id), code) << id;
    EXPECT_EQ(basic().Gold, 5 + 10);

    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", "XINGKON"), 1001);
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", "xingKong \n"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "VertifyRewardCode", "XINGKONG"), 1002);
}

TEST_F(PuzzleServer, AFreePassPaysEveryDayAndCanBeExtended) {
    EXPECT_FALSE(addFreeVIP2(*player, 0));
    EXPECT_EQ(ask(SYS_BASIC, "GetVIP2Reward"), ERROR_KNOWN);
    EXPECT_TRUE(addFreeVIP2(*player, 1) && addFreeVIP2(*player, 2));
    wait(2 * ONE_DAY_SEC);
    EXPECT_EQ(ask(SYS_BASIC, "GetVIP2Reward"), 0);
    EXPECT_EQ(ask(SYS_BASIC, "GetVIP2Reward"), ERROR_KNOWN);
    wait(ONE_DAY_SEC);
    EXPECT_FALSE(isVIP2(*player));
}

TEST_F(PuzzleServer, ACubeBoughtOnSundayBringsAnHourOfEndlessEnergy) {
    basic().Gold = 1000;
    EXPECT_EQ(ask(SYS_PACKAGE, "buy", 19, 1), 0);
    EXPECT_FALSE(player->event(COOL_EVENT_STAMINA_BUY_INFINITE));
    wait(4 * ONE_DAY_SEC);
    EXPECT_EQ(ask(SYS_PACKAGE, "buy", 19, 1), 0);
    EXPECT_TRUE(player->event(COOL_EVENT_STAMINA_BUY_INFINITE));
}

TEST(PuzzleSignIn, ACycleEndsWhenItIsCompleteOrFiveDaysAreMissed) {
    const SignInCycle three{0b111, 100}, complete{SignInCycle::DOUBLED - 1, 100};
    EXPECT_EQ(three.on(107).count(), 3);
    EXPECT_EQ(three.on(108).firstDay, 108);
    EXPECT_EQ(three.offerOdds(103), 16);
    EXPECT_EQ(complete.on(129).count(), 30);
    EXPECT_EQ(complete.on(130).mask, SignInCycle::DOUBLED);
}

TEST_F(PuzzleServer, MatchThreeStarsPayNothingInTheOlderCampaign) {
    basic().StarCount = 900;
    EXPECT_EQ(ask(SYS_MAP, "starAchi"), ERROR_KNOWN);
}

TEST_F(ServerTest, ACardGamePlayerCannotPlayMatchThreeLevels) {
    EXPECT_EQ(ask(SYS_MAP, "readyGo", true, 1001, 1), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", 1001}, {"PVEScore", 9000}}), ERROR_KNOWN);
    for (const char* operation : {"MapUnlock", "JumpMap", "StarsReward"})
        EXPECT_EQ(ask(SYS_BASIC, operation), ERROR_KNOWN);
}

}  // namespace puzzle
