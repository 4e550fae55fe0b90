// Tests the rules of the challenges that need no screen.
#include <gtest/gtest.h>

#include "modes/challenges/attempts.h"
#include "modes/challenges/list_parts.h"
#include "modes/challenges/tower_army.h"
#include "modes/challenges/trial_rules.h"
#include "modes/challenges/world_boss_rules.h"
#include "modes/mode_rewards.h"
#include "runtime/game_clock.h"

TEST(ChallengeRules, TriesGrowBackEveryHalfHour) {
    EXPECT_EQ(attemptsAfter(3, 1799), (Attempts{3, 1}));
    EXPECT_EQ(attemptsAfter(3, 2000), (Attempts{4, 1600}));
    EXPECT_EQ(attemptsAfter(3, 4000), (Attempts{5, 0}));
    EXPECT_EQ(attemptsAfter(0, -5), (Attempts{0, 1800})) << "a mark ahead of the clock takes nothing";
}

TEST(ChallengeRules, AnOpenDayRunsFromFiveToFive) {
    const int64_t mondayAtFive = timeOf({2024, 5, 20, 5});
    EXPECT_TRUE(getFBTodayIsOpen(mondayAtFive - 1, {7}));
    EXPECT_FALSE(getFBTodayIsOpen(mondayAtFive, {7}));
    EXPECT_TRUE(getFBTodayIsOpen(mondayAtFive, {1, 7}));
    EXPECT_EQ(getFBOpenDateInfo({0, 1, 3, 7}), "每周一三日开放");
    EXPECT_EQ(getFBOpenDateInfo({1, 2, 3, 4, 5, 6, 7}), "每日开放");
}

TEST(ChallengeRules, ATowerFloorNamesTheHeroesThatItBans) {
    struct Case {
        int camp, star;
        const char* words;
    };
    for (auto [camp, star, words] : {Case{0, 1, "无"}, {4, 1, "群雄"}, {0, 6, "2星以上"}, {2, 3, "三国及5星以上"}})
        EXPECT_EQ(TowerFloor({{"selfCountry", camp}, {"selfStar", star}}).banText(), "禁止入场:" + std::string(words));
    const TowerFloor fromFiveStars({{"selfCountry", 0}, {"selfStar", 3}});
    EXPECT_TRUE(fromFiveStars.bans(50500005));
    EXPECT_FALSE(fromFiveStars.bans(50400005));
}

TEST(ChallengeRules, TheWorldBossHasItsPricesAndGoals) {
    for (auto [bought, price] : {std::pair{0, 100}, {2, 400}, {3, 400}, {9, 1000}, {11, 1500}, {40, 1500}})
        EXPECT_EQ(bossStonePrice(bought), price);
    EXPECT_EQ(timesText(9999) + timesText(10000) + timesText(15000), "x9999x1万x1.5万");
    EXPECT_EQ(bossKillGoal(50, 0), (BossKillGoal{1, 1.1}));
    EXPECT_EQ(bossKillGoal(50, 3), (BossKillGoal{5, 1.3}));
    EXPECT_EQ(bossKillGoal(60, 12), (BossKillGoal{10, 1.65}));
}
