// Tests how amounts, times and things are written.
#include "ui/display.h"

#include <gtest/gtest.h>

#include "dialogs/top_bar.h"
#include "host/clock.h"
#include "runtime/game_clock.h"

namespace {

TEST(Display, WritesLargeAmountsInTenThousands) {
    EXPECT_EQ(displayUnit(9999), "9999");
    EXPECT_EQ(displayUnit(10000), "1万");
    EXPECT_EQ(displayUnit(15000), "1.5万");
    EXPECT_EQ(displayUnit(99999), "10.0万");
    EXPECT_EQ(displayUnit(123456), "12.3万");
    EXPECT_EQ(displayUnit(123456, "点"), "123456");
    EXPECT_EQ(currencyText(999999), "999999");
    EXPECT_EQ(currencyText(1000000), "100.0万");
    EXPECT_EQ(currencyText(1999999), "199.9万");  // shortened amounts are cut, never rounded up
    const std::pair<int64_t, const char*> counts[] = {{99999, "99999"},   {100000, "10万"},     {123456, "12.3万"},
                                                      {9999999, "999万"}, {12345678, "1234万"}, {987654321, "9.8亿"}};
    for (auto [count, text] : counts) EXPECT_EQ(shortCount(count), text);
}

TEST(Display, CountsToTheTurnOfTheDay) {
    auto at = [](int64_t hour, int64_t min, int64_t sec) {
        return GetTimeToFive(timeOf({2024, 5, 15, hour, min, sec}));
    };
    EXPECT_EQ(at(4, 59, 59), 1);
    EXPECT_EQ(at(5, 0, 0), 86400);
    EXPECT_EQ(at(23, 0, 0), 21600);
    EXPECT_EQ(GetStrRemainingTime(gameTime() + 90061), "1天01:01:01");
    EXPECT_EQ(GetStrRemainingTime(gameTime() - 5), "0天00:00:00");
}

TEST(Display, CutsTextsByCharacters) {
    EXPECT_EQ(GetFormatArrMessage("主é公a😀"), (std::vector<std::string>{"主", "é", "公", "a", "😀"}));
}

TEST(Display, GivesPlainFramesOutsideTheirRange) {
    EXPECT_EQ(GetCardQualityFrame(), GetCardQualityFrame(7));
    EXPECT_NE(GetCardQualityFrame(), GetCardQualityFrame(6));
    EXPECT_EQ(getCardTypeFrame(5), "");
    EXPECT_EQ(GetSF("no such picture"), "Arms_001.png");
}

}  // namespace
