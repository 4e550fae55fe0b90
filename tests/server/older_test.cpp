// The town on the server: heroes' experience and stars, campaign, expedition, dungeons.
#include "heroes/hero_constants.h"
#include "heroes/older/older_rules.h"
#include "home/town/dungeon_rules.h"
#include "modes/campaign/map_record.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/march_record.h"
#include "profile/army_record.h"
#include "profile/special_data_record.h"
#include "server/request.h"
#include "server_test.h"

TEST_F(ServerTest, TheTownsScreensRaiseAHero) {
    CardRecord& hero = player->cards[1001];
    basic().RoleLV = 60, basic().Money = 100000000, basic().Gold = 1000;
    player->addGoods(500001, 5000);
    const int64_t level = hero.Level;
    ASSERT_EQ(ask(SYS_CARD, "updateCardExp", 1001, Value{{"500001", 5000}}), 0);
    EXPECT_GT(hero.Level, level);
    EXPECT_LE(hero.Level, 60);
    EXPECT_NE(ask(SYS_CARD, "updateCardExp", 1001, Value{{"500001", 1}}), 0) << "no pill is left";

    const int64_t skill = hero.SkillLv[0];
    basic().SkillPoint = 1, basic().SkillLastTime = serverNow();
    EXPECT_EQ(ask(SYS_CARD, "upSkill", 1001, 1), 0);
    EXPECT_NE(ask(SYS_CARD, "upSkill", 1001, 1), 0) << "no skill point is left";
    EXPECT_EQ(hero.SkillLv[0], skill + 1);
    hero.Level = 120, hero.SkillLv[0] = 100, basic().SkillPoint = 1;
    EXPECT_NE(ask(SYS_CARD, "upSkill", 1001, 1), 0) << "the stunt ends at 100";

    EXPECT_NE(ask(SYS_CARD, "SaveRefineResult", 1001), 0);
    EXPECT_EQ(ask(SYS_CARD, "Refine", 1001), 0);
    const auto values = player->specialData[1001 + 10000000].Data;
    EXPECT_EQ(ask(SYS_CARD, "SaveRefineResult", 1001), 0);
    EXPECT_TRUE(std::equal(hero.ChartValue.begin(), hero.ChartValue.end(), values.begin()));

    EXPECT_NE(ask(SYS_CARD, "practicing", 1001, 1, 4), 0) << "only members of a union can practise";
    ASSERT_EQ(ask(SYS_BASIC, "joinUnion", 1006), 0);
    ASSERT_EQ(ask(SYS_CARD, "practicing", 1001, 1, 4), 0);
    EXPECT_EQ(basic().Gold, 900);
    EXPECT_NE(ask(SYS_CARD, "practicing", 1001, 0, 4), 0) << "it takes six hours";
    hostClock.advance(6 * 3600);
    const int64_t medals = basic().Cup;
    hero.Level = 600, hero.Exp = experienceFor(600);
    EXPECT_EQ(ask(SYS_CARD, "practicing", 1001, 0, 4), 0);
    EXPECT_EQ(hero.Practicing, 0);
    EXPECT_EQ(basic().Cup - medals, 384) << "the hero can learn no more, so ten experience are worth a medal";
}

TEST_F(ServerTest, ACampaignStageOpensTheNextAndIsSwept) {
    basic().RoleLV = 60, basic().Stamina = basic().MaxStamina = 100;
    const Value result{{"wayPoint", STAGE_KEY + 1001}, {"finish", true}};
    EXPECT_NE(ask(SYS_MAP, "clean", 100101, 1), 0);
    ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101), 0);
    EXPECT_LT(basic().Stamina, 100);
    EXPECT_NE(ask(SYS_MAP, "readyGo", 100102), 0);
    ASSERT_EQ(ask(SYS_MAP, "upload", result), 0);
    EXPECT_EQ(player->maps[1001].honorPve, 3);
    EXPECT_EQ(basic().StarCount, 3);
    EXPECT_TRUE(player->maps.has(1002));
    EXPECT_EQ(ask(SYS_MAP, "getBoxReward", 100101), 0);
    EXPECT_NE(ask(SYS_MAP, "getBoxReward", 100101), 0);
    EXPECT_NE(ask(SYS_MAP, "getStarReward", 1, 1, 3), 0);
    const int64_t money = basic().Money;
    EXPECT_NE(ask(SYS_MAP, "clean", 100101, 2), 0) << "sweeping opens later, or with VIP 3";
    basic().Recharge = 100000;
    ASSERT_EQ(ask(SYS_MAP, "clean", 100101, 2), 0);
    EXPECT_EQ(extra["reward"].size(), 2u);
    EXPECT_GT(basic().Money, money);
}

TEST_F(ServerTest, AFightOverTheEndOfTheDayUsesNoPlayOfTheNewDay) {
    basic().RoleLV = 60, basic().Stamina = basic().MaxStamina = 100;
    hostClock.advance(17 * 3600 - 20);  // the tests begin at noon, and a day ends at 05:00
    for (int64_t plays : {0, 1}) {
        ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101), 0);
        hostClock.advance(40);
        ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + 1001}, {"finish", true}}), 0);
        EXPECT_EQ(player->today(joinedId(COOL_NORMAL_MAP, 100101)).value(), plays);
    }
}

TEST_F(ServerTest, TheExpeditionGoesOnWithWhatAFightLeft) {
    basic().RoleLV = 25;
    EXPECT_NE(ask(SYS_MARCH, "readyGo", 1002), 0);
    ASSERT_EQ(ask(SYS_ARMY, "setArmyData", ArmyType_March, Value{1001}), 0);
    const int64_t strength = player->armies.read(ArmyType_March)->fightStrenth * 3 + 7;
    auto fight = [&](bool won) {
        const Value left{{"self", {{{"HP", 40}, {"Anger", 5}}}}, {"enemy", {{{"HP", 70}, {"Anger", 9}}}}};
        EXPECT_EQ(ask(SYS_MARCH, "readyGo", 1001), 0);
        EXPECT_EQ(ask(SYS_MARCH, "upload", 1001, won, left, 0, 0, 0, Value{strength, Value{1001}}), 0);
    };
    fight(false);
    EXPECT_EQ(player->cards[1001].HP, 40);
    EXPECT_EQ(player->march[1001].EnemyHP[0], 70);
    EXPECT_NE(ask(SYS_MARCH, "reward", 1001), 0);
    fight(true);
    EXPECT_EQ(ask(SYS_MARCH, "reward", 1001), 0);
    EXPECT_FALSE(extra["rewardTab"].empty());
    EXPECT_NE(ask(SYS_MARCH, "reward", 1001), 0);
    player->march[1002].IsGet = 1;
    EXPECT_EQ(ask(SYS_MARCH, "reset"), 0);
    EXPECT_FALSE(extra["rewardTab"].empty()) << "the reset pays the reward that still waited";
    EXPECT_EQ(player->cards[1001].HP, 100);
    EXPECT_EQ(player->march[1001].IsGet, 0);
    EXPECT_NE(ask(SYS_MARCH, "reset"), 0);
}

TEST_F(ServerTest, AHeroStandsInOneDungeonOnly) {
    const int64_t spare = 9001;
    player->cards.add({.UUID = spare, .DataID = 50300012});
    player->dungeons[1001].DungeonStatus = player->dungeons[1002].DungeonStatus = 2;
    ASSERT_EQ(ask(SYS_DUNGEON, "setCard", 1001, 1001, 1), 0);
    ask(SYS_DUNGEON, "setCard", 1002, 1001, 1);
    ask(SYS_DUNGEON, "setCard", 1002, 1001, 1, spare);  // asks to replace the hero in a dungeon where they don't stand
    EXPECT_EQ(player->dungeons[1002].CardID[0], 0);
}

TEST_F(ServerTest, ADungeonKillTakesItsTimeAndPaysOnce) {
    basic().Money = 1000000, basic().Gold = 1000, basic().RookieStepNew = 9991200;
    DungeonRecord& dungeon = player->dungeons[1001];
    EXPECT_NE(ask(SYS_DUNGEON, "dungeonFight", 1, 1001, 1), 0) << "the dungeon is still locked";
    ASSERT_EQ(ask(SYS_DUNGEON, "setStatus", 1001), 0);
    hostClock.advance(86400);
    EXPECT_NE(ask(SYS_DUNGEON, "dungeonFight", 1, 1001, 1), 0) << "no hero is in the dungeon";
    ASSERT_EQ(ask(SYS_DUNGEON, "setCard", 1001, 1001), 0);
    ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 1, 1001, 1), 0);
    const int64_t money = basic().Money, end = extra["EnemyEndTime"];
    EXPECT_GT(end, serverNow());
    EXPECT_NE(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0) << "too early";
    EXPECT_EQ(basic().Money, money);
    ASSERT_EQ(ask(SYS_DUNGEON, "cutTime2", 1001), 0);
    EXPECT_EQ(basic().Gold, 950);
    EXPECT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0);
    EXPECT_GT(basic().Money, money);
    EXPECT_EQ(dungeon.EnemyKilled, 1);
    EXPECT_NE(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0);
}

TEST_F(ServerTest, ALessonsKillThatIsEndedAtOnceStillWaitsToBeCollected) {
    basic().RookieStep = 0, basic().RookieStepNew = MARK_NAMED, basic().Gold = 1000;
    player->maps.add({.mapId = 1017});
    player->dungeons[LESSON_CAVE].DungeonStatus = DUNGEON_OPEN;
    ASSERT_EQ(ask(SYS_DUNGEON, "setCard", LESSON_CAVE, 1001), 0);
    ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 1, LESSON_CAVE, 1), 0);
    ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, LESSON_CAVE, 1, 10), 0);
    EXPECT_EQ(basic().RookieStepNew, MARK_FIRST_KILL_BEGUN);
    ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, LESSON_CAVE, 1), 0);
    EXPECT_EQ(basic().RookieStepNew, MARK_FIRST_KILL_COLLECTED);
}

TEST_F(ServerTest, ADungeonOpensPastItsStageForItsPriceAndGivesItsReward) {
    basic().Money = 1000, basic().Gold = 0;
    player->maps.add({.mapId = 1018});
    ASSERT_EQ(ask(SYS_DUNGEON, "setStatus", 1001), 0);
    EXPECT_NE(ask(SYS_DUNGEON, "setStatus", 1002), 0) << "3-3 is reached, not won";
    player->maps[1018].honorPve = 1;
    ASSERT_EQ(ask(SYS_DUNGEON, "setStatus", 1002), 0);
    EXPECT_EQ(basic().Money, 1900);
    EXPECT_EQ(basic().Gold, 10);
    EXPECT_NE(ask(SYS_DUNGEON, "setStatus", 1002), 0) << "the dungeon is already being opened";
}

TEST_F(ServerTest, FirstKillsPayTheSumsThatTheLessonsPromise) {
    DungeonRecord& dungeon = player->dungeons[1001];
    dungeon.DungeonStatus = DUNGEON_OPEN, dungeon.CardID[0] = 1001, dungeon.EnemyKilled = KILLS_FOR_KEYS - 1;
    auto killFor = [&](int enemy) {
        const int64_t money = basic().Money;
        EXPECT_EQ(ask(SYS_DUNGEON, "dungeonFight", 1, 1001, enemy), 0);
        hostClock.advance(6000);
        EXPECT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, enemy), 0);
        return basic().Money - money;
    };
    EXPECT_LT(killFor(1), 20) << "the player doesn't take the lessons";
    basic().RookieStep = 0, basic().RookieStepNew = MARK_DUNGEONS_LEARNT;
    --dungeon.EnemyKilled;
    EXPECT_GE(killFor(1), 2000);
    EXPECT_LT(killFor(1), 20) << "the sum is paid once, although the third dungeon is still locked";
    // While the dungeon's second enemy is locked, the screen already shows the lesson's reward for killing it. The
    // server must pay this reward once the enemy has appeared.
    dungeon.EnemyKilled = KILLS_FOR_ENEMY[1];
    EXPECT_LT(killFor(1), 20);
    EXPECT_GE(killFor(2), 9000);
    EXPECT_LT(killFor(2), 100);
}

TEST_F(ServerTest, ARunningKillPaysWhatItPromisedWhateverEndsMeanwhile) {
    auto march = [this] { EXPECT_EQ(ask(SYS_BASIC, "setRookie", 1000), 0); };
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"the lessons, by the march to the main screen", march},
        {"the lessons, by the third dungeon", [this] { player->dungeons[1003].DungeonStatus = DUNGEON_OPEN; }},
        {"the lessons, after an older build began the kill",
         [&] {
             player->events.remove(COOL_DUNGEON_PROMISED);
             for (auto* fit : loadChanges()) fit(*player);
             march();
         }},
        {"the month card", [this] { basic().Card1Count = 0; }}};
    for (auto& [what, end] : ends) {
        basic().RookieStep = 0, basic().RookieStepNew = MARK_DUNGEONS_LEARNT, basic().Money = 1000;
        basic().Card1Count = 30, basic().Card1Time = serverNow();
        player->dungeons[1003].DungeonStatus = DUNGEON_LOCKED;
        DungeonRecord& dungeon = player->dungeons[1001];
        dungeon.DungeonStatus = DUNGEON_OPEN, dungeon.CardID = {1001}, dungeon.EnemyKilled = KILLS_FOR_ENEMY[1];
        player->event(COOL_DUNGEON_FALLEN, COOLDOWN_INFI).Flag = {};
        ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 1, 1001, 2), 0);
        const int64_t money = basic().Money;
        hostClock.advance(30);
        ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", false, 1001, 2, false, encodeCut(20), 30), 0);
        EXPECT_EQ(basic().Money, money + 30) << "taps pay a part in advance";
        end();
        hostClock.advance(6000);
        ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 2), 0);
        EXPECT_EQ(basic().Money, money + 11000) << what << ": 10000, and 5 % each for the hero and the month card";
        player->event(COOL_DUNGEON_PROMISED)->Flag[flagOf(dungeon)] = 10000;  // as if an older build had paid the kill
        ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 1, 1001, 1), 0);
        hostClock.advance(6000);
        ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0);
        EXPECT_LT(basic().Money, money + 11100) << "the next kill promises only its own gold";
    }
}

TEST_F(ServerTest, ASpeedUpTakesPendingTapsAndItsRestWaitsForTheNextKill) {
    basic().Recharge = 1000000;
    DungeonRecord& dungeon = player->dungeons[1001];
    dungeon.DungeonStatus = DUNGEON_OPEN, dungeon.EnemyIndex = 1, dungeon.EnemyKilled = 5;
    dungeon.EnemyStartTime = serverNow(), dungeon.EnemyEndTime = dungeon.OriginalEndTime = serverNow() + 1000;
    basic().RookieStep = 0, basic().RookieStepNew = MARK_DUNGEONS_LEARNT;
    const int64_t money = basic().Money;
    hostClock.advance(30);
    ASSERT_EQ(ask(SYS_DUNGEON, "speed", 1001, 1, 100, 200), 0);
    ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", false, 1001, 1, false, encodeCut(100), 200), 0);
    EXPECT_EQ(basic().Money, money + 200) << "there was no time for more taps";
    hostClock.advance(280);
    EXPECT_NE(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0);
    hostClock.advance(10);
    ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0);
    EXPECT_EQ(extra["unlockFlag"], true) << "the sixth kill";
    EXPECT_EQ(basic().Money, money + 2000);
    EXPECT_EQ(player->event(COOL_DUNGEON_SPEED_TIME)->value(), 1510);
}

TEST_F(ServerTest, ASpeedUpStopsWhenItsEnemyFalls) {
    basic().Recharge = 1000000, basic().Gold = 1000;
    DungeonRecord& dungeon = player->dungeons[1001];
    dungeon.DungeonStatus = DUNGEON_OPEN;
    struct Case {
        const char* what;
        int64_t begins;                   // the second of the kill at which a speed-up of half an hour begins
        std::function<int64_t()> finish;  // ends the kill 40 seconds later
        int64_t left;
    };
    for (auto& [what, begins, finish, left] :
         {Case{"by itself after 100 seconds", 0, [] { return 0; }, 1700},
          Case{"at once for diamonds", 0, [&] { return ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1, 10); }, 1760},
          Case{"by the dragon", 0, [&] { return ask(SYS_DUNGEON, "cutTime2", 1001); }, 1760},
          Case{"at once, in a save of an older version", 0, [&] { return dungeon.EnemyEndTime = 1, 0; }, 1800},
          Case{"by critical hits, before the speed-up began", 290, [] { return 0; }, 1800}}) {
        dungeon.EnemyIndex = 1, dungeon.Critical = begins ? 30 : 0;
        dungeon.EnemyStartTime = serverNow(), dungeon.EnemyEndTime = dungeon.OriginalEndTime = serverNow() + 300;
        hostClock.advance(double(begins));
        ASSERT_EQ(ask(SYS_DUNGEON, "speed", 1001, 1), 0);
        hostClock.advance(40);
        EXPECT_EQ(finish(), 0) << what;
        hostClock.advance(3600);
        ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0);
        EXPECT_EQ(std::exchange(player->event(COOL_DUNGEON_SPEED_TIME, COOLDOWN_INFI).value(), 0), left) << what;
    }
}

TEST_F(ServerTest, EvenTheShortestKillTakesItsSeconds) {
    DungeonRecord& dungeon = player->dungeons[1001];
    dungeon.DungeonStatus = DUNGEON_OPEN;
    for (int64_t& hero : dungeon.CardID) player->cards[hero = player->addCard(50100011).UUID].ChartValue.fill(100);
    ASSERT_EQ(ask(SYS_DUNGEON, "dungeonFight", 1, 1001, 1), 0);
    EXPECT_NE(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0);
    hostClock.advance(2);
    EXPECT_EQ(ask(SYS_DUNGEON, "dungeonFight", 0, 1001, 1), 0) << "600 hit points against 400 a second";
}

TEST_F(ServerTest, AMirrorBossWhoWasSweptDoesNotFallAgain) {
    basic().Recharge = 1000000;
    DungeonRecord& dungeon = player->dungeons[1001];
    dungeon.DungeonStatus = DUNGEON_OPEN;
    const ArmyRecord& army = player->armies[ArmyType_Normal];
    const Value check{army.fightStrenth * 3 + 7, Value::array({army.CardID[0]})};
    for (const bool swept : {false, true}) {
        player->addGoods(mirrorOf(dungeon)->GoodsID, mirrorOf(dungeon)->GoodsNumber);
        ASSERT_EQ(ask(SYS_DUNGEON, "summon", 1), 0);
        ASSERT_EQ(ask(SYS_DUNGEON, "readyGo", 1001), 0);
        ASSERT_TRUE(!swept || ask(SYS_DUNGEON, "clean", 1001) == 0);
        ASSERT_EQ(ask(SYS_DUNGEON, "upload", 1001, true, 0, 0, check), 0);
        EXPECT_EQ(extra["finished"], !swept);
    }
    EXPECT_EQ(dungeon.BossKilledSum, 2);
}

TEST(DungeonRules, HeroesMoveUp) {
    DungeonRecord dungeon;
    for (int64_t hero : {5, 6, 7}) placeHero(dungeon, hero, 0, 0);
    placeHero(dungeon, 0, 1, 0);
    EXPECT_EQ(dungeon.CardID, (std::array<int64_t, 4>{6, 7, 0, 0}));
    placeHero(dungeon, 6, 0, 9);
    EXPECT_EQ(dungeon.CardID, (std::array<int64_t, 4>{9, 7, 0, 0}));
}
