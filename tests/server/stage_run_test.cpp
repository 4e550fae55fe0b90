// Tests how the server handles idle tasks and the stage run, in which the main screen's heroes fight stage after stage
// by themselves.
#include "server/answers/stage_run.h"
#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "modes/campaign/conquest_rules.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "runtime/coin.h"
#include "server/answers/idle_growth.h"
#include "server/line_ups.h"
#include "tests/server/server_test.h"

namespace {

struct StageRunServer : ServerTest {
    int64_t report(int64_t stage, bool won) {
        return ask(
            SYS_MAP, "upload",
            Value{{"wayPoint", STAGE_KEY + stage}, {"finish", won}, {"combatType", 1}, {"releaseEnsignCount", 1}});
    }
    void later(double seconds) { hostClock.advance(seconds); }
    coin gold() { return coin::create(player->coin.read().coin); }
    HangupRecord& task(int64_t id) { return player->hangups[id]; }
};

TEST_F(StageRunServer, FollowsTheRunStageByStage) {
    later(20);
    EXPECT_EQ(report(2, true), 0);
    EXPECT_EQ(basic().Money, 2);
    EXPECT_EQ(report(2, true), 0) << "sent again after a lost connection";
    EXPECT_EQ(basic().Money, 2);
    later(20);
    EXPECT_NE(report(4, true), 0) << "a stage was left out";
    EXPECT_EQ(report(1, false), 0);
    EXPECT_EQ(basic().MaxMap, 100001);
    EXPECT_EQ(basic().HistoryMaxMap, 100002);
    EXPECT_EQ(report(1, false), 0) << "there is no stage below the first";
}

TEST_F(StageRunServer, BelievesNoVictoryThatTheLineUpCantWin) {
    basic().MaxMap = basic().HistoryMaxMap = 109000;
    later(5);
    report(8999, false);
    later(86400);
    EXPECT_EQ(report(9000, true), ERROR_RESULT) << "however long it took";
    for (int64_t hero : {50600001, 50600004, 50600005, 50600008, 50600012}) player->addCard(hero).isWork = 0;
    for (const CardRecord* hero : heroesOf(*player))
        player->cards[hero->UUID].Level = player->cards[hero->UUID].TempLevel = 1200;
    EXPECT_EQ(report(9000, true), 0);
}

// The heroes repeat the last stage, and each victory there pays and counts for the daily task.
TEST_F(StageRunServer, VictoriesOnTheLastStageGoOnCounting) {
    for (int64_t hero : {50600001, 50600004, 50600005, 50600008, 50600012}) player->addCard(hero).isWork = 0;
    for (const CardRecord* hero : heroesOf(*player))
        player->cards[hero->UUID].Level = player->cards[hero->UUID].TempLevel = 1200;
    basic().MaxMap = basic().HistoryMaxMap = STAGE_KEY + LAST_STAGE - 1;
    for (int victories = 1; victories <= 3; ++victories) {
        later(600);
        ASSERT_EQ(report(LAST_STAGE, true), 0);
        EXPECT_EQ(basic().Money, victories * stageMission(LAST_STAGE)->Money);
        EXPECT_EQ(player->tasks.read(TaskID(20))->Have, victories);
    }
    ASSERT_EQ(ask(SYS_MAP, "readyGo", 100101, 1), 0);
    EXPECT_EQ(ask(SYS_MAP, "upload", Value{{"wayPoint", STAGE_KEY + LAST_STAGE}, {"finish", true}, {"MissionID", 1}}),
              0);
    EXPECT_EQ(player->tasks.read(TaskID(20))->Have, 3) << "a campaign fight that wasn't won";
}

TEST_F(StageRunServer, InventedVictoriesLeadLittleFurtherThanTheHeroesCanGet) {
    for (int64_t level : {1, 100, 700}) {
        player->cards[1001].TempLevel = level;
        basic().MaxMap = STAGE_KEY + 1;
        restartStageRun(*player, serverNow());
        int64_t stage = 1;
        do later(600);
        while (stage < 1000 && report(stage + 1, true) == 0 && ++stage);
        const int64_t honest = marchesTo(*player, 0, 1000);
        EXPECT_GE(stage, honest) << level;
        EXPECT_LE(stage, honest * 4 / 3 + 65) << level;
    }
}

// These heroes win only every second fight on the main screen, because their main skill takes two fights to recharge.
TEST_F(StageRunServer, TheMarchEndsForAnArmyThatWinsEverySecondFight) {
    player->cards[1001].DataID = 50100015;
    player->cards[1001].TempLevel = 22;
    EXPECT_LT(marchesTo(*player, 2, 100), 100);
}

// A victory on a hard stage counts even if the heroes couldn't win some easier stages, whose enemies suit them less.
TEST_F(StageRunServer, BelievesAVictoryEvenIfEasierStagesStopTheHeroes) {
    for (int64_t hero : {50400016, 50600052, 50600036, 50200053, 50600030}) {
        CardRecord& record = player->addCard(hero);
        record.TempLevel = 76, record.isWork = 0;
        record.SkillLv.fill(59);
    }
    player->cards[1001].isWork = 1;
    player->cards[1002].Level = 52;
    constexpr int64_t STAGE = 310;
    ASSERT_EQ(marchesTo(*player, STAGE - 1, STAGE), STAGE);
    basic().MaxMap = STAGE_KEY + STAGE;
    restartStageRun(*player, serverNow());
    later(600);
    EXPECT_EQ(report(STAGE + 1, true), 0);
}

TEST_F(StageRunServer, ResultsThatComeTogetherShareTheTimeBeforeThem) {
    player->cards[1001].TempLevel = 1000;
    report(1, false);
    later(20);
    for (int stage = 2; stage <= 6; ++stage) EXPECT_EQ(report(stage, true), 0) << "held back by a lost connection";
    for (int stage = 7; stage <= 20; ++stage) report(stage, true);
    EXPECT_LE(basic().MaxMap, STAGE_KEY + 9) << "no army is so fast";
}

// When fights run at the highest speed, the strongest heroes need four seconds for most stages, but only 2.4 for some.
TEST_F(StageRunServer, OnlyInventedVictoriesComeTooFast) {
    player->cards[1001].TempLevel = 1000;
    int64_t stage = 1;
    for (double seconds : {2.4, 2.4, 2.6, 3., 4., 4., 4., 2.4, 4., 3., 4., 4., 4.}) {
        later(seconds);
        EXPECT_EQ(report(++stage, true), 0) << stage;
    }
    const int64_t before = stage;
    for (int second = 0; second < 400; ++second) {
        later(1);
        stage += report(stage + 1, true) == 0;
    }
    EXPECT_LE(stage - before, 400 / 4 + 2);
}

TEST_F(StageRunServer, ANewRunCannotUseTimeFromBeforeTheReturn) {
    basic().MaxMap = STAGE_KEY + 60;
    player->cards[1001].Level = 1000;
    later(600);
    ASSERT_EQ(ask(SYS_BASIC, "revive", 2), 0);
    for (int stage = 2; stage <= 20; ++stage) report(stage, true);
    EXPECT_LE(basic().MaxMap, STAGE_KEY + 3);
    later(4);
    EXPECT_EQ(report(basic().MaxMap - STAGE_KEY + 1, true), 0);
}

// A defeat on the last stage puts the player back to the one before. A shorter way afterwards raises nothing.
TEST_F(StageRunServer, TheFurthestStageCountsForTheRoleLevel) {
    basic().MaxMap = basic().HistoryMaxMap = STAGE_KEY + LAST_STAGE;
    ASSERT_EQ(report(LAST_STAGE - 1, false), 0);
    for (int stage : {LAST_STAGE - 1, 300}) {
        basic().MaxMap = STAGE_KEY + stage;
        ASSERT_EQ(ask(SYS_BASIC, "revive", 2), 0);
        EXPECT_EQ(basic().RoleLV, 100);
    }
}

// Stages that are won during an absence count like those that are won on the screen.
TEST_F(StageRunServer, AMarchWhileAwayOpensTheMineAndMeetsNewEnemies) {
    player->cards[1001].TempLevel = 1000;
    basic().MaxMap = basic().HistoryMaxMap = STAGE_KEY + 80;
    ASSERT_EQ(ask(SYS_MAP, "KillBossDrop", STAGE_KEY + 80), 0);
    player->notes["lastSeen"] = serverNow();
    later(3600);
    ASSERT_EQ(ask(SYS_HANGUP, "getOfflineReward"), 2);
    ASSERT_GE(basic().MaxMap, STAGE_KEY + 91);
    for (int64_t record : {COOL_MINE_GET, COOL_MINE_WORKER, COOL_MINE_STORAGE}) EXPECT_TRUE(player->event(record));
    const auto mission = stageMission(basic().MaxMap - STAGE_KEY);
    for (int enemy : mission->Monster)
        if (enemy) EXPECT_EQ(ask(SYS_MAP, "KillBossDrop", basic().MaxMap), 0);
}

// The third guard boss stands at stage 200, the fourth at 300.
TEST_F(StageRunServer, ASweepThatEndsDuringAnAbsenceClearsTheWay) {
    player->cards[1001].Level = player->cards[1001].TempLevel = 1000;
    basic().Money = 50, basic().MaxMap2 = basic().MaxMarch = 1003;
    auto marchFor = [&](int64_t seconds) {
        basic().MaxMap = basic().HistoryMaxMap = STAGE_KEY + 210;
        player->notes["lastSeen"] = serverNow();
        later(double(seconds));
        ask(SYS_HANGUP, "getOfflineReward");
        return basic().MaxMap - STAGE_KEY;
    };
    EXPECT_EQ(marchFor(3600), 210) << "a guard boss blocks the way";
    ASSERT_EQ(ask(SYS_CITYMAP, "clean", 1, 1), 0);
    EXPECT_EQ(marchFor(240), 210) << "the sweep takes five minutes";
    EXPECT_GT(marchFor(3600), 260);
}

// If something stops the heroes, they repeat stages that they can win, which pays coins. The third guard boss stands at
// stage 200.
TEST_F(StageRunServer, AnAbsenceAlwaysBringsSomething) {
    struct Case {
        const char* what;
        int64_t level, stage, nextGuard;
        bool marches, tooHard, outOfTime;
    };
    for (int64_t hero : {50600001, 50600004, 50600005, 50600008}) player->addCard(hero).isWork = 0;
    for (auto [what, level, stage, nextGuard, marches, tooHard, outOfTime] :
         {Case{"the next stage is too hard", 1, 400, 5, false, true, false},
          {"a guard boss bars the way", 1200, 210, 3, false, false, false},
          {"the army meets a guard boss on its way", 1200, 150, 3, true, false, false},
          {"all guard bosses are beaten", 1200, 3500, LAST_BOSS + 1, true, false, true}}) {
        for (const CardRecord* hero : heroesOf(*player))
            player->cards[hero->UUID].Level = player->cards[hero->UUID].TempLevel = level;
        basic().Money = 0, basic().MaxMap2 = basic().MaxMarch = BOSS_KEY + nextGuard;
        basic().MaxMap = basic().HistoryMaxMap = STAGE_KEY + stage;
        player->notes["lastSeen"] = serverNow();
        later(7 * 3600);
        EXPECT_EQ(ask(SYS_HANGUP, "getOfflineReward"), marches ? 2 : 0) << what;
        EXPECT_EQ(basic().MaxMap > STAGE_KEY + stage, marches) << what;
        EXPECT_GE(basic().Money, 378) << what << ": each minute pays a coin at least";
        const int64_t stoppedAt = integer(field(extra, "tooHard"));
        EXPECT_EQ(stoppedAt > 0, tooHard) << what << " " << stoppedAt;
        EXPECT_EQ(flag(field(extra, "outOfTime")), outOfTime) << what;
    }
}

TEST_F(StageRunServer, OnlyAValidMonthCardDoublesThePaidHoursOfAnAbsence) {
    task(100001).level = task(100001).autoHangup = 1;
    auto paidFor = [&](int64_t hours, int64_t days, double claimedBefore) {
        player->coin->coin = "0";
        task(100001).worktime = player->notes["lastSeen"] = serverNow();
        later(double(hours * 3600));
        basic().Card2Count = days, basic().Card2Time = serverNow() - int64_t(claimedBefore * 86400);
        ask(SYS_HANGUP, "getOfflineReward");
        return gold();
    };
    const coin sixHours = paidFor(6, 0, 0), twelve = paidFor(12, 5, 0.1);
    EXPECT_EQ(paidFor(24, 5, 0.1), twelve);
    EXPECT_EQ(paidFor(24, 5, 60), sixHours) << "the month card ended weeks ago";
    EXPECT_EQ(paidFor(12, 0, 12.5 / 24), twelve) << "its last diamonds were claimed half an hour before leaving";
    EXPECT_EQ(paidFor(12, 0, 40. / 24), sixHours) << "they were claimed on the day before";
}

TEST_F(StageRunServer, AnAbsencesLimitHoldsWhateverIsAskedFirst) {
    task(100001).level = task(100001).autoHangup = 1;
    auto paidAfter = [&](int64_t hours, const std::function<void()>& first) {
        player->coin->coin = "0";
        task(100001).worktime = player->notes["lastSeen"] = serverNow();
        later(double(hours * 3600));
        first();
        ask(SYS_HANGUP, "getOfflineReward");
        return gold();
    };
    const coin sixHours = paidAfter(6, [] {});
    EXPECT_EQ(paidAfter(240, [&] { EXPECT_EQ(ask(SYS_BASIC, "checkNet"), 0); }), sixHours);
    EXPECT_EQ(paidAfter(240, [&] { EXPECT_NE(ask(SYS_PLAYER, "SetFaceImage", 11), 0); }), sixHours);
    EXPECT_EQ(paidAfter(240, [&] { ask(SYS_HANGUP, "hangupLevelup", 100001, 1000000); }), sixHours);
}

TEST_F(StageRunServer, PaysEachEnemyOfAStageOnce) {
    for (int kill = 0; kill < 2; ++kill) EXPECT_EQ(ask(SYS_MAP, "KillBossDrop", 100001), 0);
    EXPECT_EQ(text(field(extra, "reward")), "5");
    EXPECT_NE(ask(SYS_MAP, "KillBossDrop", 100001), 0);
    EXPECT_EQ(gold(), coin::create(20));
}

TEST_F(StageRunServer, ADefeatBringsNewEnemiesOnlyIfThereWasTimeForIt) {
    auto paidKills = [&] {
        int kills = 0;
        while (ask(SYS_MAP, "KillBossDrop", 100001) == 0) ++kills;
        return kills;
    };
    report(1, false);
    EXPECT_EQ(paidKills(), 2);
    EXPECT_EQ(report(1, false), 0);
    EXPECT_EQ(paidKills(), 0);
    later(5);
    report(1, false);
    EXPECT_EQ(paidKills(), 2);
}

TEST_F(StageRunServer, ATaskOpensOnlyIfThePlayerCanAffordAllTasksBeforeIt) {
    player->coin->coin = "105";
    EXPECT_EQ(ask(SYS_HANGUP, "hangupLevelup", 100002, 1), 1);
    player->coin->coin = "110";
    EXPECT_NE(ask(SYS_HANGUP, "hangupLevelup", 100002, 5), 0) << "a closed task opens by one level";
    EXPECT_EQ(ask(SYS_HANGUP, "hangupLevelup", 100002, 1), 0);
    EXPECT_EQ(gold(), coin::create(10)) << "only its own price is taken";
}

TEST_F(StageRunServer, AFinishedCycleIsPaidByAHarvestOrByAutomation) {
    player->coin->coin = "100";
    ask(SYS_HANGUP, "hangupLevelup", 100001, 1);
    EXPECT_NE(ask(SYS_HANGUP, "manualHangup", 100001), 0) << "the cycle runs";
    later(10);
    EXPECT_EQ(ask(SYS_HANGUP, "manualHangup", 100001), 0);
    EXPECT_EQ(gold(), coin::create(91)) << "one cycle, however long it waited";
    later(10);
    EXPECT_EQ(ask(SYS_HANGUP, "setAutoHangup", 100001), 0);
    EXPECT_EQ(gold(), coin::create(62));
    EXPECT_EQ(task(100001).finish, 0);
    later(10);
    countIdleGold(*player, serverNow());
    EXPECT_EQ(gold(), coin::create(65));
}

}  // namespace
