// The monthly sign-in. Each game day, the player can sign one day for free; the days are signed in order. Further days
// make up for missed ones and cost diamonds. A month begins at 05:00 on its first day.
#pragma once

#include "profile/basic_record.h"
#include "runtime/game_clock.h"

// The result code if a player's VIP level is too low for signing today a second time.
constexpr int64_t VIP_TOO_LOW_TO_SIGN = 18;

struct SignMonth {
    int64_t month, days, today;            // number of the month, its number of days, and the current day
    int64_t SignMask1 = 0, SignMask2 = 0;  // one bit for each day: all signed days, and those that were made up for
    bool isGetToday = false;

    int64_t signedDays() const { return std::countr_one(uint64_t(SignMask1)); }
    // The day that was last signed for free. On the game day of that sign-in, the town pays its reward to VIPs again.
    int64_t lastFreeDay() const { return std::bit_width(uint64_t(SignMask1 & ~SignMask2)); }
    bool canSign() const { return signedDays() < today; }
    // The price in diamonds of signing another day. The first one on each game day is free.
    int64_t price() const {
        constexpr std::array<int64_t, 4> MAKE_UP{10, 20, 50, 100};
        return isGetToday ? MAKE_UP[size_t(std::min(std::popcount(uint64_t(SignMask2)), 3))] : 0;
    }
};

inline SignMonth signMonthOf(const BasicRecord& player, int64_t time) {
    constexpr int64_t DAY_BEGINS = 5 * 3600;
    const Calendar now = calendarOf(time - DAY_BEGINS), last = calendarOf(player.SignTime - DAY_BEGINS);
    SignMonth month{now.month, calendarOf(timeOf({now.year, now.month + 1, 0})).day, now.day};
    if (std::pair(now.year, now.month) > std::pair(last.year, last.month)) return month;
    month.SignMask1 = player.SignMask1;
    month.SignMask2 = player.SignMask2;
    month.isGetToday = gameDayOf(player.SignTime) >= gameDayOf(time);
    return month;
}
