// Tests the country war's screens, and the odds of its fights.
#include "battle/rules/world.h"
#include "engine/director.h"
#include "engine/picture_check.h"
#include "engine/sideways.h"
#include "engine/widgets.h"
#include "guild/war/siege_field.h"
#include "guild/war/war_news.h"
#include "host/clock.h"
#include "profile/special_rank_record.h"
#include "runtime/game_clock.h"
#include "server/answers/war_world.h"
#include "server/server.h"
#include "tests/game_test.h"

namespace {

class WarScreens : public GameTest {
protected:
    WarScreens() {
        enterGame();
        tap("国战");
        until("距国战结束");
    }

    void setEvent(CooldownId id, int flag, int64_t value) {
        give("mCooldownMgr", "Flag" + std::to_string(flag), value, id);
    }
    // Puts the player into 武威 and attacks 洛阳 next to it, whose garrison, if any, belongs to 北狄.
    void standBefore(int64_t garrison) {
        country_war::War war(*game.server);
        war.city(7) = {garrison ? 2 : 0, garrison};
        war.keepAndTell();
        setEvent(COOL_COUNTRYWAR_CITY, 1, 6);
        tap("city7");
        tap("攻打");
    }
    void winBattle() {
        until("洛阳之战");
        for (Card* card : std::vector(gWorldData->currentCards[CardGroupEnemy])) card->die();
    }
};

// New players are in no camp yet, and nobody is after a war has ended.
TEST_F(GameTest, ARedPointLeadsToTheWarsSalaryUnlessTheWarRests) {
    enterGame();
    const auto isMarked = [this](double seconds) {
        pass(seconds);
        return SMGui01_Table->gameLayer->child("ways")->child("warPoint")->visible;
    };
    EXPECT_TRUE(isMarked(1));
    hostClock.set(double(timeOf({2024, 5, 20, 4, 59, 50})));  // a Monday
    EXPECT_FALSE(isMarked(2));
    EXPECT_TRUE(isMarked(10));
}

TEST_F(WarScreens, ADragMovesTheMapAndOpensNoCity) {
    EXPECT_TRUE(sceneLiesOnSide());
    auto view = director().scene()->child<ScrollView>("view");
    const Vec2 city = view->child("city6")->boundsInScene().centre();
    driver.drag(city, city - Vec2{0, 40});  // drags the map to the left; the war's screen is turned by 90 degrees
    EXPECT_GT(view->offset().x, 20);
    EXPECT_FALSE(sees("驻军"));
    driver.pinch({160, 240}, 3);
    EXPECT_EQ(view->zoom(), 1);
    tap("返回");
    until("挂机");
    EXPECT_FALSE(sceneLiesOnSide());
}

TEST_F(WarScreens, TheMapShowsWhatHappenedWhileTheConnectionWasBroken) {
    game.server->dropConnections();
    country_war::War war(*game.server);
    war.city(7) = {2, 5};
    war.keep();  // the players who are online have been told already
    EXPECT_TRUE(until([] { return warNews->city(7).playerCount == 5; }, 10));
}

TEST_F(WarScreens, TheReturnKeyLeavesOnceNoWindowIsOpen) {
    EXPECT_TRUE(warSalaryIsDue());
    tap("SMGui50_09");
    tap("SMGui52_02");
    pass(2);
    EXPECT_FALSE(warSalaryIsDue());
    driver.back();
    pass(1);
    EXPECT_TRUE(sees("距国战结束"));
    driver.back();
    until("挂机");
    EXPECT_TRUE(SMGui01_Table->gameLayer->child("ways")->child("warPoint")->visible) << "a task's reward still waits";
}

TEST_F(WarScreens, AttackAndDefenceCountsGrowBackAndAreSold) {
    setEvent(COOL_COUNTRYWAR_ATTACK, 1, 9);
    setEvent(COOL_COUNTRYWAR_ATTACK, 2, gameTime() - 1800);
    tap("SMGui50_02");
    EXPECT_TRUE(sees("次数已满"));
    pass(1.5);
    setEvent(COOL_COUNTRYWAR_ATTACK, 1, 3);
    setEvent(COOL_COUNTRYWAR_ATTACK, 2, gameTime() - 4000);
    EXPECT_EQ(warCount(COOL_COUNTRYWAR_ATTACK)->count, 5);
    EXPECT_NEAR(double(warCount(COOL_COUNTRYWAR_ATTACK)->nextIn), 1400, 1);

    setEvent(COOL_COUNTRYWAR_DEFENCE, 1, 9);
    give("mBasicInfo", "Gold", 199);
    tap("SMGui50_01"), tap("确定");
    until("购买成功");
    EXPECT_EQ(warCount(COOL_COUNTRYWAR_DEFENCE)->count, 11);
    EXPECT_EQ(basic().Gold, 99);
    setEvent(COOL_COUNTRYWAR_ATTACK, 1, 11);
    EXPECT_EQ(warCount(COOL_COUNTRYWAR_ATTACK)->count, 11) << "what was bought on top stays";
    setEvent(COOL_COUNTRYWAR_DEFENCE, 1, 9);
    pass(1.5);
    tap("SMGui50_01"), tap("确定");
    EXPECT_TRUE(sees("钻石不足"));
}

TEST_F(WarScreens, AnUndefendedCityFallsAndTheWarGoesOn) {
    standBefore(0);
    winBattle();
    until("战斗胜利");
    EXPECT_EQ(pictureFlaws(), std::vector<std::string>{});
    tap("离开");
    until("挂机");
    tap("国战");
    until("西戎占领了洛阳");
    EXPECT_EQ(director().scene()->child("city7")->child<Sprite>("flag")->picture, "SMGUI30_25.png");
    tap("排行"), tap("tab2");
    EXPECT_EQ(warNews->weekMerit, 1);
    EXPECT_EQ(text(field(at(at(warNews->ranks, 1), warNews->selfRank), "name")), GetPlayerBase().GetPlayerName());
    director().touchBegan(0, director().scene()->child("prize2")->boundsInScene().centre());
    pass(.5);
    EXPECT_TRUE(sees("拥有 0")) << "a prize says what it is while it is held";
    EXPECT_EQ(pictureFlaws(), std::vector<std::string>{});
    director().touchEnded(0, {});
    pass(.1);
    tap("SMGui51_01");

    hostClock.advance(86400);
    until("攻占了");
    EXPECT_FALSE(sees("西戎占领了洛阳"));
    EXPECT_EQ(pictureFlaws(), std::vector<std::string>{});
}

TEST_F(WarScreens, AVictoryTakesOneDefenderFromTheGarrison) {
    standBefore(5);
    until("洛阳驻军：5人");
    tap("出战");
    until("攻击次数：9/10");
    tap("出战"), tap("离开");  // neither button does anything while the attack begins
    winBattle();
    until("战斗胜利");
    tap("离开");
    until("挂机");
    tap("国战");
    until("距国战结束");
    EXPECT_TRUE(sees("9/10"));
    tap("city7");
    EXPECT_TRUE(sees("4/100")) << screen();
}

TEST_F(WarScreens, AlliesFightOnUntilTheCityFalls) {
    standBefore(1);
    until("洛阳驻军：1人");
    tap("SMGui5301_03"), tap("国家排名");
    EXPECT_TRUE(until([this] { return sees("击败了") || sees("失败") || sees("进驻防守"); }, 120));
    EXPECT_EQ(pictureFlaws(), std::vector<std::string>{});
    country_war::War war(*game.server);
    war.city(7).playerCount = 1;
    war.beatDefender(7, 1);
    war.keepAndTell();
    EXPECT_TRUE(until([this] { return !sees("攻击次数"); }));
    EXPECT_TRUE(sees("西戎攻占了北狄的洛阳"));
}

TEST_F(WarScreens, ARefusedReportLeadsOutOfTheBattle) {
    standBefore(0);
    until("洛阳之战");
    game.server->player(game.server->lastPlayer())->notes.erase("fights");
    winBattle();
    until("错误代码：");
    until("挂机");
}

TEST_F(WarScreens, ATaskIsClaimedOnlyOnceItIsReached) {
    const int64_t before = basic().Money;
    tap("任务");
    EXPECT_TRUE(sees("国家占领城池最大数达到1个"));
    tap("claim");
    until("国家占领城池最大数达到5个");
    EXPECT_EQ(basic().Money, before + 10000);
    EXPECT_TRUE(sees("(4/5)"));
}

TEST(WarWords, TheLogAndTheCountdown) {
    EXPECT_EQ(warLogLine("1021"), "[rose]西戎[/]占领了长安");
    EXPECT_EQ(warLogLine("3121"), "[mint]南蛮[/]攻占了[rose]西戎[/]的[rose]长安[/]");
    EXPECT_EQ(warTimeLeft(timeOf({2024, 5, 15, 21, 30})), "4天2小时30分");
    EXPECT_EQ(warTimeLeft(timeOf({2024, 5, 19, 23, 59, 30})), "0天0小时0分");
}

TEST(SiegeSoldiers, TakeTheFreePlacesOrWalkPast) {
    Value party = Value::array();
    for (int id = 1; id <= 29; ++id) party.push_back({{"playerId", id}});
    auto field = make<SiegeField>(1, 2);
    field->layoutPartyWalkers({{"preparedPlayers", party}, {"defendPlayers", party}}, 2);
    director().run(field);
    auto placesAfter = [&](int seconds) {
        for (int frame = 0; frame < seconds * 10; ++frame) director().frame(.1);
        std::set<std::pair<long, long>> places;
        for (auto& soldier : field->children())
            places.emplace(std::lround(soldier->position.x), std::lround(soldier->position.y));
        return places;
    };
    field->joinAttackPartyAnimation(true, 30), field->joinAttackPartyAnimation(true, 31);
    const auto standing = placesAfter(4);
    EXPECT_EQ(standing.size(), 32u);
    field->goFightAnimation(1, 2);
    EXPECT_FALSE(placesAfter(4).contains({60, 185}));
    field->fightResultAnimation(1, true);
    const auto afterwards = placesAfter(8);
    EXPECT_TRUE(afterwards.contains({60, 185})) << "the winner is back";
    EXPECT_EQ(afterwards.size(), 31u);
    director().run(make<Node>());
}

// Tests the country war's fights for players of three ranks: a recruit, a rank that is reached in the first month, and
// the highest rank.
TEST_F(GameTest, AnAttackerWithAnOfficeWinsSevenWarFightsInTen) {
    constexpr int FIGHTS = 150;
    for (auto [merit, odds] : {std::pair(0, .6), {100, .7}, {400, .7}}) {
        warNews->merit = merit;
        int won = 0;
        for (int seed = 1; seed <= FIGHTS; ++seed) {
            GameScene world(CombatTypeCountryWar);
            world.random.SRANDOM(1715745600 + seed * 7919);
            world.createCombatCards(true);
            while (!world.isOver) world.step();
            won += world.losingSide == CardGroupEnemy;
        }
        EXPECT_NEAR(double(won) / FIGHTS, odds, .12) << merit;
    }
}

}  // namespace
