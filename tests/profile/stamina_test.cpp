// Stamina and skill points that grow with time.
#include "profile/basic_info.h"

#include <gtest/gtest.h>

#include "runtime/game_clock.h"

namespace {

TEST(Stamina, GrowsByAPointEveryFiveMinutesUpToItsCap) {
    struct Case {
        int64_t stored, since, time, stamina, lastPoint, sinceAfter;
    };
    for (auto& c : std::vector<Case>{{10, 1000, 1899, 12, 1600, 1000},   // 899 s are two points
                                     {28, 1000, 2000, 30, 2000, 1400},   // reaches the cap
                                     {35, 1000, 2000, 35, 2000, 2000},   // above the cap it stays
                                     {5, 1010, 1000, 4, 710, 1010},      // growth begins later
                                     {5, 1300, 1000, 3, 700, 1300}}) {
        basicInfo info;
        info.unit.Stamina = c.stored;
        info.unit.StaminaUpTime = c.since;
        auto now = info.RefreshStamina(c.time);
        EXPECT_EQ(now.stamina, c.stamina) << c.stored;
        EXPECT_EQ(now.lastPoint, c.lastPoint) << c.stored;
        EXPECT_EQ(info.unit.StaminaUpTime, c.sinceAfter) << c.stored;
    }
}

TEST(Stamina, TellsTheWaitForTheNextAndTheLastPoint) {
    basicInfo info;
    info.unit.Stamina = 10;
    info.unit.StaminaUpTime = gameTime() - 899;
    auto now = info.getStaminaAndRemainFullTimeAndNextRemainTime();
    EXPECT_EQ(now.stamina, 12);
    EXPECT_EQ(now.secondsToNext, 1);
    EXPECT_EQ(now.secondsToFull, 5101);
}

TEST(SkillPoints, GrowUpToTwenty) {
    basicInfo info;
    info.unit.SkillPoint = 18;
    info.unit.SkillLastTime = gameTime() - 700;
    EXPECT_EQ(info.getSkillExp().points, 20);
    EXPECT_EQ(info.getSkillExp().secondsToNext, 200);
    info.unit.SkillPoint = 25;
    EXPECT_EQ(info.getSkillExp().points, 25);
}

}  // namespace
