// Tests game days, which turn at 05:00 in UTC+8, and texts for lengths of time.
#include "runtime/game_clock.h"

#include <gtest/gtest.h>

#include "host/clock.h"
#include "runtime/shown_id.h"

TEST(GameClock, GameDaysBeginAtFive) {
    const int64_t five = timeOf({2016, 11, 10, 5});
    EXPECT_EQ(five, 1478725200);  // the day begins at 05:00 in UTC+8, which is 21:00 UTC of the day before
    EXPECT_EQ(GetTimeTran(1, five), five);
    EXPECT_EQ(GetTimeTran(1, five - 60), five - ONE_DAY_SEC);
    EXPECT_EQ(GetTimeTran(8, five + 3600), five + 7 * ONE_DAY_SEC);
    EXPECT_EQ(timeOf({2016, 3, 0, 0}), timeOf({2016, 2, 29, 0}));
    EXPECT_EQ(timeOf({2015, 13, 1, 0}), timeOf({2016, 1, 1, 0}));
}

TEST(GameClock, DurationsIncludeTheirFirstAndLastMoment) {
    const Calendar first{2015, 9, 26}, last{2015, 10, 8};
    const double begin = double(timeOf({2015, 9, 26, 0})), end = double(timeOf({2015, 10, 8, 0}));
    struct {
        double at;
        bool inside;
    } cases[]{{begin - 1, false}, {begin, true}, {end, true}, {end + 1, false}};
    for (auto [at, inside] : cases) {
        hostClock.set(at);
        setServerTime(int64_t(at));
        EXPECT_EQ(checkIsInDuration(first, last), inside);
    }
    hostClock.release();
}

TEST(GameClock, IsNeverAheadOfAFriendsServer) {
    constexpr double SERVER = 1715745600.1;
    showIdTo("a friend's server");
    for (double device : {SERVER + 7.1, SERVER + 7.8}) {
        hostClock.set(device);
        setServerTime(int64_t(SERVER));
        hostClock.advance(.5);
        EXPECT_LE(preciseGameTime(), SERVER + .5);
        EXPECT_GT(preciseGameTime(), SERVER - .5);
    }
    showIdTo("");
    hostClock.release();
}

TEST(GameClock, WritesLengthsOfTime) {
    struct {
        int64_t seconds;
        const char *clock, *brief, *ago;
        int64_t minutes;
    } cases[]{
        {59, "00:59", "0m59s", "刚刚", 0},          {600, "10:00", "10m0s", "10分钟前", 10},
        {660, "11:00", "11m", "11分钟前", 11},      {3725, "01:02:05", "1h2m", "1小时前", 62},
        {90000, "01:00:00", "1h0m", "1天前", 1500},
    };
    for (auto& expected : cases) {
        Duration got = getTimeFromSeconed(expected.seconds);
        EXPECT_EQ(got.clock, expected.clock);
        EXPECT_EQ(got.brief, expected.brief);
        EXPECT_EQ(got.ago, expected.ago);
        EXPECT_EQ(got.minutes, expected.minutes);
    }
    EXPECT_EQ(getTimeFromSeconed(59, true).clock, "00:00:59");
}
