// Daily tasks, achievements and the guide's tasks.
#include "heroes/card_record.h"
#include "profile/event_flags.h"
#include "quests/achievement_steps.h"
#include "quests/task_record.h"
#include "server_test.h"

TEST_F(ServerTest, DailyTasksCountTheirDayAndFillTheChests) {
    basic().ReviveCount = 1, basic().Cup = 100000;
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", TaskID(14)), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", INT64_MIN), ERROR_INDEX) << "numbers of this size are refused";
    EXPECT_EQ(ask(SYS_CARD, "upLevel", 1001, 10), 0);
    EXPECT_EQ(player->tasks[TaskID(14)].Have, 10);
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", TaskID(14)), 0);
    EXPECT_FALSE(extra["rewardTab"].empty());
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", TaskID(14)), ERROR_KNOWN) << "once a day";
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", DailyChestTaskID), ERROR_KNOWN) << "10 of 30 points";
    for (int task : {12, 6}) {
        player->tasks[TaskID(task)].Have = 1;
        EXPECT_EQ(ask(SYS_TASK, "getTaskReward", TaskID(task)), 0);
    }
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", DailyChestTaskID), 0);
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", DailyChestTaskID), ERROR_KNOWN);
    EXPECT_EQ(player->tasks[AchieveID(10)].Have, 3) << "opening a chest doesn't count as a task";
    player->tasks[TaskID(20)].Have = 50;
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", TaskID(20)), 0);
    EXPECT_EQ(player->tasks[AchieveID(10)].Have, 4);

    hostClock.advance(86400);
    EXPECT_EQ(ask(SYS_TASK, "getTaskReward", TaskID(14)), ERROR_KNOWN) << "yesterday's progress doesn't count";
    EXPECT_EQ(ask(SYS_CARD, "upLevel", 1001, 1), 0);
    EXPECT_EQ(player->tasks[TaskID(14)].Have, 1);
}

TEST_F(ServerTest, MonthCardsPayEachDay) {
    basic().Card1Count = 3;
    int64_t days = 0;
    for (; days < 10; ++days) {
        hostClock.advance(86400);
        if (ask(SYS_TASK, "getTaskReward", TaskID(1)) != 0) break;
        EXPECT_EQ(extra["rewardTab"]["gold"], Value::array({{0, 100}}));
    }
    EXPECT_EQ(days, 3);
}

TEST_F(ServerTest, AchievementsFollowTheirValues) {
    const int64_t chain = AchieveID(5);  // the achievements for the highest medal level of a hero
    EXPECT_EQ(ask(SYS_TASK, "getOneAchieveReward", chain), ERROR_KNOWN);
    basic().ReviveCount = 1, basic().Cup = 100000000;
    ASSERT_EQ(ask(SYS_CARD, "upLevel", 1001, 100), 0);
    EXPECT_EQ(player->tasks[chain].Have, 101);
    EXPECT_EQ(ask(SYS_TASK, "getOneAchieveReward", chain), 0);
    EXPECT_EQ(player->tasks[chain].Count, 1);
    EXPECT_EQ(player->tasks[AchieveChestTaskID].Have, 10);
    EXPECT_EQ(ask(SYS_TASK, "getAllAchieveReward"), 0);
    EXPECT_EQ(extra["rewardTab"]["gold"].size(), 1);
    EXPECT_GT(achieveStep(chain, player->tasks[chain].Count).target, 101);
    EXPECT_EQ(ask(SYS_TASK, "getAllAchieveReward"), ERROR_KNOWN);

    // The diamonds for 50 washed pieces complete the achievement for 500 diamonds.
    player->tasks[AchieveID(11)].Have = 495, player->tasks[AchieveID(17)].Have = 50;
    EXPECT_EQ(ask(SYS_TASK, "getAllAchieveReward"), 0);
    EXPECT_EQ(player->tasks[AchieveID(11)].Count, 1);
    EXPECT_EQ(ask(SYS_TASK, "getAllAchieveReward"), ERROR_KNOWN);
}

TEST_F(ServerTest, ADeedCountsInTheTownAndInTheShopToo) {
    basic().Card1Count = 30;
    ASSERT_EQ(ask(SYS_BASIC, "GetMonthCardReward", 1), 0);
    EXPECT_EQ(player->tasks[AchieveID(10)].Have, 1) << "a daily task that was claimed in the shop";

    basic().Money = 10000;
    player->cards[1001].Level = 20, player->cards[1001].SkillLv[1] = 9;
    ASSERT_EQ(ask(SYS_CARD, "upSkill", 1001, 2), 0);
    EXPECT_EQ(player->tasks[AchieveID(14)].Have, 10) << "the second skill, which only the town raises";

    basic().RoleLV = 25;
    player->addGoods(500006, 100);
    ASSERT_EQ(ask(SYS_CARD, "updateCardExp", 1001, Value{{"500006", 100}}), 0);
    EXPECT_EQ(player->tasks[TaskID(14)].Have, player->cards[1001].Level - 20);
    EXPECT_GT(player->tasks[TaskID(14)].Have, 0) << "levels by experience";
}

TEST_F(ServerTest, DiamondsThatARequestAlsoSpendsAreGained) {
    basic().Gold = 10;
    ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0);
    const int64_t gained = player->tasks[AchieveID(11)].Have;
    ASSERT_EQ(ask(SYS_BASIC, "Sign"), 0) << "the second day costs 10 diamonds and gives 20";
    EXPECT_EQ(player->tasks[AchieveID(11)].Have, gained + 20);
}

TEST_F(ServerTest, HeroesWhoAreGivenUpOrRestStillCount) {
    basic().Gold = 1000, player->cards[1001].DataID = 50300024;
    player->addGoods(Repository.Advanced[1024001]->GoodsID, 1000);
    for (int copies = 0; copies < 5; ++copies) player->addCard(50200024);
    ASSERT_EQ(ask(SYS_CARD, "Advance", 1001, 2), 0);
    EXPECT_EQ(player->tasks[AchieveID(3)].Have, 6);

    player->addCard(50200005);
    basic().ReviveCount = 1, basic().Cup = 100000;
    ASSERT_EQ(ask(SYS_CARD, "upLevel", 1001, 10), 0);
    ASSERT_EQ(ask(SYS_CARD, "setisWork", 1001, 1), 0);
    EXPECT_EQ(player->cards[1001].Level, 1);
    EXPECT_EQ(player->tasks[AchieveID(5)].Have, 11);
}

TEST_F(ServerTest, AGuideTaskIsDoneWhenItsClaimIsTheNextStep) {
    basic().RookieStep = 1004, player->coin->coin = "1b";
    EXPECT_EQ(ask(SYS_TASK, "getGuideTaskReward", GuideTaskID(1)), ERROR_KNOWN);
    EXPECT_EQ(ask(SYS_CARD, "upTempLevel", 1001, 1), 0);
    EXPECT_EQ(basic().RookieStep, 1005);
    EXPECT_EQ(ask(SYS_TASK, "getGuideTaskReward", GuideTaskID(1)), ERROR_KNOWN)
        << "the task before it isn't claimed yet";
    player->tasks[GuideTaskID(0)].Have = player->tasks[GuideTaskID(0)].Count = 1;
    EXPECT_EQ(ask(SYS_TASK, "getGuideTaskReward", GuideTaskID(1)), 0);
    EXPECT_EQ(extra["rewardTab"]["coin"], Value::array({{0, "40"}}));
    EXPECT_EQ(basic().RookieStep, 1006);
    EXPECT_EQ(player->events[COOL_ROOKIE_REWARD].Flag[GUIDE_TASKS_DONE], 1);
}
