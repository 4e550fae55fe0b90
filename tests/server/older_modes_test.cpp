// The town's modes on the server: campaign, endless tower, arena, expedition and trials; and the rankings.
#include "battle/rules/world.h"
#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "heroes/older/older_rules.h"
#include "items/drops.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/arena/rankings.h"
#include "modes/campaign/campaign_keys.h"
#include "modes/campaign/campaign_rules.h"
#include "modes/campaign/stage_run.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/march_mgr.h"
#include "modes/challenges/older/climb_rules.h"
#include "profile/army_record.h"
#include "profile/event_flags.h"
#include "profile/role_level.h"
#include "quests/guide/guide_steps.h"
#include "quests/older/lesson_marks.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "runtime/game_clock.h"
#include "server/answers/guide.h"
#include "server/answers/shops.h"
#include "server/answers/welfare.h"
#include "server/fights.h"
#include "server/ladder.h"
#include "server/player_profile.h"
#include "server_test.h"
#include "social/mail_record.h"

class OlderModes : public ServerTest {
protected:
    static void openTown(ServerPlayer& one) { one.basic->RoleLV = 30, one.maps.add({1031}); }
    Value checkValue() {
        return Value{player->armies.read(ArmyType_Normal)->fightStrenth * 3 + 7, Value::array({1001})};
    }
};

TEST_F(OlderModes, AStageCostsStaminaAndGivesItsLineUpExperience) {
    basic().RoleLV = 10, basic().StaminaUpTime = 0;
    const int64_t stamina = basic().Stamina, stage = basic().MaxMap;
    player->cards[1001].Exp = experienceFor(1) - 1;
    ASSERT_EQ(ask(SYS_ARMY, "setCard", "update", ArmyType_Campaign, 1001), 0);
    ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
    ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
    EXPECT_EQ(basic().Stamina, stamina - 12) << "no stamina has grown back in between";
    ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + 1001}, {"finish", true}}), 0);
    EXPECT_GT(player->cards[1001].Level, 1);
    EXPECT_EQ(player->tasks[TaskID(14)].Have, player->cards[1001].Level - 1) << "the daily task counts these levels";
    EXPECT_EQ(basic().MaxMap, stage);
    EXPECT_NE(ask(SYS_MAP, "readyGo", 200101, 2), 0) << "the elite mode is shut";
}

TEST_F(OlderModes, ExperienceRaisesPlayersWhoBeganInTheTown) {
    basic().ReviveCount = 1;  // the player also plays on the main screen
    for (int64_t began : {0, int(MARK_NAMED)}) {
        basic().RoleLV = 5, basic().RoleEXP = RoleLvUpExpend(6).experience - 1, basic().RookieStepNew = began;
        ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
        ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + 1001}, {"finish", true}}), 0);
        EXPECT_EQ(basic().RoleLV, began ? 6 : 5);
    }
    basic().RoleLV = 1, basic().RookieStep = STEP_CITY_RETURN;
    player->maps.add({.mapId = 1012});
    ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
    EXPECT_EQ(basic().RoleLV, 5) << "the role level comes with the stage, also without the lessons";
}

TEST_F(OlderModes, TheGuideOffersOnlyHeroesWhomThePlayerLacks) {
    for (int64_t hero : {50300020, 50100011}) player->addCard(hero);
    auto& sold = player->event(shopEvent(1) + 1, COOLDOWN_INFI).Flag[OFFER_SOLD];
    sold = 1;
    renewShop(*server, *player, 1);
    EXPECT_EQ(sold, 0) << "the town's shop renews the guide's places, too";
    basic().RookieStep = STEP_RECRUIT;
    offerRecruits(*player);
    const int64_t money = basic().Money;
    for (int place : {1, 2}) EXPECT_EQ(ask(SYS_PACKAGE, "buyItemInShop", shopEvent(1) + place), 0);
    EXPECT_EQ(basic().Money, money);
    std::set<int> heroes;
    for (auto& [uuid, card] : player->cards.all()) heroes.insert(heroNumber(card.DataID));
    EXPECT_EQ(heroes.size(), player->cards.all().size()) << "no hero is recruited twice";
}

TEST_F(OlderModes, AVictoryPaysTheDropsThatTheFightHasShown) {
    for (int fights = 0; fights < 5; ++fights) {
        ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
        std::map<int64_t, int64_t> carried, paid;
        for (const Value& drop : extra["dropTable"])
            if (drop[0] == "goods") carried[integer(drop[1])] += integer(drop[2]);
        ASSERT_FALSE(extra["dropTable"].empty());
        for (auto& [good, count] : carried) paid[good] = -player->goodsCount(good);
        ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + 1001}, {"finish", true}}), 0);
        for (auto& [good, count] : carried) paid[good] += player->goodsCount(good);
        EXPECT_EQ(paid, carried);
    }
}

TEST_F(OlderModes, AFirstVictoryListsItsDiamondsFirst) {
    for (int64_t stage = 1; stage <= 6; ++stage) {
        basic().Stamina = 60;
        ASSERT_EQ(ask(SYS_MAP, "readyGo", 100100 + stage, 1), 0);
        ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + 1000 + stage}, {"finish", true}}), 0);
        const Value first = extra["rewardsTab"][0];
        EXPECT_EQ(first[0], DROP_GOLD) << stage;
        EXPECT_EQ(first[2], 10) << stage;
    }
}

// The results of a fight and of a sweep (a won stage repeated without a fight) show the stage's own coins in the
// heading, and all others in the list of rewards.
TEST_F(OlderModes, TheCoinsOfAResultAddUpToWhatWasPaidAlsoWhenDoubled) {
    constexpr int64_t STAGE = 100101, COINS = 15;
    for (int64_t vip : {3, 14}) {
        basic().Recharge = VipLevelCostData[vip];
        basic().Stamina = 60;
        int64_t before = basic().Money, listed = COINS;
        ASSERT_EQ(ask(SYS_MAP, "readyGo", STAGE, 1), 0);
        ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + 1001}, {"finish", true}}), 0);
        for (const Value& reward : extra["rewardsTab"])
            if (reward[0] == DROP_MONEY) listed += integer(reward[2]);
        EXPECT_EQ(basic().Money - before, listed) << "VIP " << vip;

        before = basic().Money, listed = 2 * COINS;
        ASSERT_EQ(ask(SYS_MAP, "clean", STAGE, 2), 0);
        for (const Value& pass : extra["reward"])
            for (const Value& reward : pass)
                if (reward[0] == "money") listed += integer(reward[1]);
        EXPECT_EQ(basic().Money - before, listed) << "VIP " << vip;
    }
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
    openTown(*player);
    basic().Money = 100000, basic().Gold = 1000;
    auto floor = [&] { return player->event(COOL_ENDLESSTOWER_CLIMB)->Flag[CLIMB_FLOOR]; };
    for (int time = 1; time <= 4; ++time) EXPECT_EQ(ask(SYS_BASIC, "inspire", 1) == 0, time <= 3);
    for (int time = 1; time <= 3; ++time) EXPECT_EQ(ask(SYS_BASIC, "towerReadyGo", 1, 0, 0), time <= 2 ? 0 : -2);
    ASSERT_EQ(ask(SYS_BASIC, "towerUpload", 1, true, 0, 0, checkValue()), 0);
    EXPECT_EQ(ask(SYS_BASIC, "towerReward"), 0);
    EXPECT_NE(ask(SYS_BASIC, "towerReward"), 0);
    EXPECT_EQ(floor(), 2);
    EXPECT_EQ(player->event(COOL_ENDLESSTOWER_FLOOR)->Flag[TOWER_CLEARED], 0) << "the challenge tower doesn't change";

    EXPECT_EQ(ask(SYS_BASIC, "resetTower"), 0);
    EXPECT_NE(ask(SYS_BASIC, "resetTower"), 0);
    EXPECT_EQ(floor(), 1);
    ASSERT_EQ(ask(SYS_BASIC, "towerClean", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "towerClean", 0, 0), 0) << "the sweep still runs";
    EXPECT_EQ(ask(SYS_BASIC, "towerClean", 0, climbFloor(1).SweepDiamond), 0);
    EXPECT_EQ(floor(), 2);
}

TEST_F(OlderModes, AVictoryTakesTheRankOnce) {
    openTown(*player);
    basic().Gold = 100;
    EXPECT_NE(ask(SYS_BASIC, "PVPReadyGo", 1, 1), 0) << "the first rank is out of reach";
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
    EXPECT_LT(basic().pvpNextTime, serverNow() - 10) << "also over for a client whose clock is behind";

    EXPECT_NE(ask(SYS_BASIC, "pvpReward", 2), 0);
    for (int segment = 1; segment <= 3; ++segment) EXPECT_EQ(ask(SYS_BASIC, "pvpReward", segment) == 0, segment <= 2);
    EXPECT_EQ(ask(SYS_BASIC, "pvpScore", -1), 0);
    EXPECT_NE(ask(SYS_BASIC, "pvpScore", 1), 0);
    EXPECT_NE(ask(SYS_BASIC, "pvpScore", 2), 0);

    player->armies[ArmyType_TopStrength].fightStrenth = 1234;
    ASSERT_EQ(ask(SYS_BASIC, "rankInfo", 0, 1, 50), 0);
    EXPECT_EQ(extra[1]["3"].size(), 51u);
    EXPECT_EQ(extra[1]["3"]["selfData"]["rank"], 9000);
    EXPECT_EQ(extra[1][std::to_string(rankType_strenth)]["selfData"]["6"], 1234) << "as the town shows it elsewhere";
}

// The rankings may not list more stars than the campaign has, or more damage to a boss than the boss has health.
TEST_F(OlderModes, ABestPossibleResultStandsFirstInItsRanking) {
    constexpr int64_t TRIAL = 100021;
    GameScene fight(CombatTypeInstance);
    fight.setSides({}, {.cards = {{.UUID = 1, .DataID = Repository.Instance[TRIAL]->BossID}}});
    const int64_t health = int64_t(fight.currentCards[CardGroupEnemy][0]->getMaxHP());
    const int64_t allStars = 3 * std::ssize(missionsOf(1)) + 3 * std::ssize(missionsOf(2));
    player->instances[TRIAL].Score = health, basic().StarCount = allStars;
    for (auto [type, value, best] : {std::tuple(TRIAL, "7", health), {int64_t(rankType_fbStar), "6", allStars}}) {
        ASSERT_EQ(ask(SYS_BASIC, "rankInfo", type, 1, 50), 0);
        const Value& rows = extra[1][std::to_string(type)];
        EXPECT_EQ((type == TRIAL ? extra[1] : rows)["selfData"]["rank"], 1);
        EXPECT_GE(rows.size(), 50u);
        for (const Value& row : rows) EXPECT_LE(row[value], best);
    }
}

TEST_F(OlderModes, ATrialsRankingShowsTheHeroesWhomThePlayerSendsThere) {
    constexpr int64_t TRIAL = 100021, HERO = 50400005;
    player->armies[TRIAL].CardID = {player->addCard(HERO).UUID};
    player->instances[TRIAL].Score = 1;
    ASSERT_EQ(ask(SYS_BASIC, "rankInfo", TRIAL, 1, 50), 0);
    EXPECT_EQ(extra[1]["selfData"][std::to_string(RANKED_HEROES)], HERO);
}

TEST_F(OlderModes, EachOfTheBestIsWorshippedOnceADay) {
    openTown(*player);
    EXPECT_EQ(ask(SYS_BASIC, "PVPReadyGo", 3, 2), 0);
    EXPECT_NE(ask(SYS_BASIC, "PVPReadyGo", 3, 2), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", false, 3), 0);
    EXPECT_EQ(extra["addMoney"], 180);
}

TEST_F(OlderModes, FightsAndSweepsCountForTheWelfare) {
    openTown(*player);
    auto counted = [&](WelfareDeed deed) { return player->tasks[WelfareID(deed)].Have; };
    basic().Money = 1000000, basic().Gold = 1000, basic().Recharge = 1000000;
    basic().TowerHistory = 3, basic().HistoryMarch = 1002;
    hostClock.advance(5 * ONE_DAY_SEC);  // the clock goes on to Monday, a day of the welfare event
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
        ask(SYS_BASIC, "getChargeInfo");  // this request begins the player's new day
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

TEST_F(OlderModes, AModeOpensWithItsBuilding) {
    basic().Money = 100000;
    for (int level : {24, 25, 29, 30}) {
        basic().RoleLV = level;
        EXPECT_EQ(ask(SYS_MARCH, "readyGo", 1001) == 0, level >= 25) << level;
        EXPECT_EQ(ask(SYS_BASIC, "towerReadyGo", 1, 0, 0) == 0, level >= 30) << level;
    }
    for (int64_t frontier : {1021, 1022, 1030, 1031}) {
        player->maps.add({frontier});
        basic().pvpNextTime = 0;
        EXPECT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9000, 1) == 0, frontier >= 1022) << frontier;
        EXPECT_EQ(ask(SYS_INSTANCE, "FBreadyGo", 100011, 1) == 0, frontier >= 1031) << frontier;
    }
}

TEST_F(OlderModes, AnExpeditionKeepsTheSoulsAngerFallenHeroesAndOneDefender) {
    openTown(*player);
    auto soulsAnger = [&] {
        return std::ranges::find_if(player->cards.all(), [](auto& card) { return isEnsign(card.second.DataID); })
            ->second.Anger;
    };
    auto lose = [&](int heroHP, double anger) {
        const Value left{{"self", {{{"HP", heroHP}, {"Anger", 0}}}}, {"enemy", Value::array()}};
        ASSERT_EQ(ask(SYS_MARCH, "readyGo", 1001), 0);
        ASSERT_EQ(ask(SYS_MARCH, "upload", 1001, false, left, 0, anger, 0, checkValue()), 0);
    };
    lose(0, 4321.5);
    EXPECT_EQ(soulsAnger(), 4321);
    EXPECT_EQ(player->march[1001].EnemyHP, (std::array<int64_t, 6>{0, 0, 0, 1, 0, 0})) << "all four were below 1 %";
    lose(100, 99999);
    EXPECT_EQ(player->cards[1001].HP, 0);
    EXPECT_EQ(soulsAnger(), 10000);
    ASSERT_EQ(ask(SYS_MARCH, "reset"), 0);
    EXPECT_EQ(soulsAnger(), 0);
}

TEST_F(OlderModes, OnlyEliteStagesCanBeReset) {
    basic().Gold = 1000, basic().Recharge = 1000000;
    auto plays = [&]() -> int64_t& { return player->today(joinedId(COOL_NORMAL_MAP, 200101)).value(); };
    EXPECT_NE(ask(SYS_MAP, "resetPlayCount", 1001), 0);
    for (int64_t left : {950, 850, 650, 450, 50}) {
        EXPECT_NE(ask(SYS_MAP, "resetPlayCount", 2001), 0) << "all fights are left";
        plays() = 2;
        EXPECT_NE(ask(SYS_MAP, "resetPlayCount", 2001), 0) << "the last one would be lost";
        plays() = 3;
        ASSERT_EQ(ask(SYS_MAP, "resetPlayCount", 2001), 0);
        EXPECT_EQ(basic().Gold, left);
        EXPECT_EQ(plays(), 0);
    }
    basic().Gold = 1000, plays() = 3;
    EXPECT_NE(ask(SYS_MAP, "resetPlayCount", 2001), 0) << "five a day at the highest VIP level";
}

TEST_F(OlderModes, TheMirrorTrialPaysTheHerosOwnFragment) {
    openTown(*player);
    player->cards[1001].DataID = 50400005;  // the trial's first row asks for this hero with three stars
    ASSERT_EQ(ask(SYS_INSTANCE, "FBreadyGo", 100031, 1), 0);
    ASSERT_EQ(ask(SYS_INSTANCE, "FBUpload", 100031, Value{{"finish", true}, {"score", 30}}, 0, checkValue()), 0);
    EXPECT_EQ(extra["rewardsTab"], Value::parse("[[3, 510003, 1]]"));
}

TEST_F(OlderModes, ARealDefenderLosesHisRankAndTheNextMorningPaysTheNewOne) {
    ServerPlayer& rival = server->standIn();
    openTown(*player), openTown(rival);
    ASSERT_EQ(askAs(rival, SYS_BASIC, "PVPReadyGo", 9000, 1), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 10001, 1), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", Value{{"finish", true}}, 0, checkValue()), 0);
    EXPECT_EQ(basic().rank, 10001);
    EXPECT_EQ(rival.basic.read().rank, 10002);
    ASSERT_EQ(askAs(rival, SYS_BASIC, "pvpRecord"), 0);
    EXPECT_EQ(extra.back()["rankInfo"]["1"], rival.id);

    auto rankMails = [&] {
        return std::ranges::count_if(player->mails.all(), [](auto& mail) {
            return storedForm(mail.second).dump().find("名列第10001") != std::string::npos;
        });
    };
    EXPECT_EQ(rankMails(), 0);
    hostClock.advance(ONE_DAY_SEC);
    for (int time = 0; time < 2; ++time) ask(SYS_BASIC, "pvpRank");
    EXPECT_EQ(rankMails(), 1);
}

TEST_F(OlderModes, AVictoryInTheArenaTakesTheRankThatTheRivalHoldsNow) {
    ServerPlayer& friendly = server->standIn();
    openTown(*player), openTown(friendly);
    const Value win{{"finish", true}};
    ASSERT_EQ(askAs(friendly, SYS_BASIC, "PVPReadyGo", 9000, 1), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9000, 1), 0);
    const int64_t rival = ladderHolder(*server, 9000)->id;
    ASSERT_EQ(askAs(friendly, SYS_BASIC, "PVPUpload", win, 0, checkValue()), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", win, 0, checkValue()), 0);
    EXPECT_EQ(friendly.basic.read().rank, 9000);
    EXPECT_EQ(basic().rank, 10001) << "the friend's former rank, which the rival had got";
    EXPECT_EQ(ladderHolder(*server, 10002)->id, rival);

    // The rival may have fallen below the player meanwhile.
    hostClock.advance(3600);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9500, 1), 0);
    swapLadderRanks(*server, 9500, 10002);
    ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", win, 0, checkValue()), 0);
    EXPECT_EQ(basic().rank, 10001);

    // Older builds noted the rival's rank in place of their seat.
    hostClock.advance(3600);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9400, 1), 0);
    Value& about = player->notes.of<FightNotes>().byMode["ladder"].about;
    about = {{"rank", 9400}, {"record", about["record"]}};
    ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", win, 0, checkValue()), 0);
    EXPECT_EQ(basic().rank, 9400);
}

TEST_F(OlderModes, AnAbsencePaysDailyRanksAndRivalsWhoWinTakeTheRank) {
    openTown(*player);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9000, 1), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", Value{{"finish", true}}, 0, checkValue()), 0);
    auto comeBackAfter = [&](int days) {
        hostClock.advance(days * ONE_DAY_SEC);
        ASSERT_EQ(ask(SYS_BASIC, "pvpRecord"), 0);
    };
    comeBackAfter(4);
    std::set<int64_t> mornings;
    for (auto& [uid, mail] : player->mails.all())
        if (storedForm(mail).dump().find("名列第9000") != std::string::npos) mornings.insert(mail.send_time);
    const int64_t five = 1715745600 + 17 * 3600;  // 05:00 on the day after the test's start
    EXPECT_EQ(mornings, (std::set{five, five + ONE_DAY_SEC, five + 2 * ONE_DAY_SEC, five + 3 * ONE_DAY_SEC}));

    EXPECT_EQ(extra.back()["rankInfo"]["1"], player->id) << "the player defends";
    EXPECT_GT(basic().rank, 9000) << "a beginner loses against any rival there";
    EXPECT_EQ(extra.back()["finish"], true);
    const int64_t rank = basic().rank;
    player->armies[ArmyType_Normal].fightStrenth = player->armies[ArmyType_PVPDefence].fightStrenth = 1000000000;
    comeBackAfter(3);
    EXPECT_GT(basic().rank, rank) << "the fight decides, not the strength that the ranking shows";
    const int64_t lower = basic().rank;
    player->cards[1001].Level = 1400;
    comeBackAfter(3);
    EXPECT_EQ(basic().rank, lower);
    EXPECT_EQ(extra.back()["finish"], false);
}

TEST_F(OlderModes, EachMorningPaysTheRankOfThatDay) {
    openTown(*player);
    ASSERT_EQ(ask(SYS_BASIC, "PVPReadyGo", 9000, 1), 0);
    ASSERT_EQ(ask(SYS_BASIC, "PVPUpload", Value{{"finish", true}}, 0, checkValue()), 0);
    hostClock.advance(2 * ONE_DAY_SEC);
    ServerPlayer& other = server->standIn();
    enterLadder(*server, other);
    swapLadderRanks(*server, 9000, other.basic.read().rank);
    const int64_t lower = basic().rank;
    hostClock.advance(2 * ONE_DAY_SEC);
    ASSERT_EQ(ask(SYS_BASIC, "pvpRecord"), 0);
    std::map<int64_t, std::string> mornings;
    for (auto& [uid, mail] : player->mails.all()) mornings[mail.send_time] += mail.content;
    const int64_t five = 1715745600 + 17 * 3600;
    for (int64_t day = 0; day < 4; ++day)
        EXPECT_NE(mornings[five + day * ONE_DAY_SEC].find("名列第" + std::to_string(day < 2 ? 9000 : lower) + "，"),
                  std::string::npos)
            << day;
}

TEST_F(OlderModes, AGameThatStaysOpenIsPaidOnceEachMorning) {
    openTown(*player);
    enterLadder(*server, *player);
    swapLadderRanks(*server, 9000, basic().rank);
    ASSERT_EQ(ask(SYS_BASIC, "checkNet"), 0);
    for (int days : {1, 1, 1, 1, -2, 1, 1, 1}) {
        hostClock.advance(days * ONE_DAY_SEC);
        server->catchUpFor(*player);
    }
    EXPECT_EQ(player->mails.all().size(), 5);
}

TEST_F(OlderModes, TheMysteryChestComesWithTheFirstVictoryAtAChaptersEnd) {
    basic().RoleLV = 60;
    player->maps.add({.mapId = 1045, .honorPve = 1});  // this stage opens all elite chapters
    for (int64_t mode : {1, 2})
        for (int64_t chapter : {1, 3}) {
            const std::vector<int64_t> stages = missionsOfChapter(mode, chapter);
            for (auto [stage, comes] :
                 {std::pair(stages.front(), false), {stages.back(), true}, {stages.back(), false}}) {
                const int64_t key = getKeyWithDataID(stage);
                if (!player->maps.has(key)) player->maps.add({key});
                basic().Stamina = 60;
                player->events.remove(COOL_LUCKY_MISTERY);
                ASSERT_EQ(ask(SYS_MAP, "readyGo", stage, mode), 0) << stage;
                ASSERT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + key}, {"finish", true}}), 0);
                EXPECT_EQ(player->event(COOL_LUCKY_MISTERY) != nullptr, comes) << stage;
            }
        }
}

TEST_F(OlderModes, BuyingExperienceAlsoFeedsPendingGoodsOrDoesNeither) {
    basic().RoleLV = 60, basic().Gold = 0;
    player->addGoods(500001, 2);
    const Value fed{1001, Value{{"500001", 2}}};
    EXPECT_EQ(ask(SYS_PACKAGE, "buy", 500001, 3, false, fed), 401);
    EXPECT_EQ(player->goodsCount(500001), 2);
    basic().Gold = 1000;
    ASSERT_EQ(ask(SYS_PACKAGE, "buy", 500001, 3, false, fed), 0);
    EXPECT_EQ(player->goodsCount(500001), 3);
    EXPECT_LT(basic().Gold, 1000);
    EXPECT_TRUE(player->cards[1001].Exp > 0 || player->cards[1001].Level > 1);
}
