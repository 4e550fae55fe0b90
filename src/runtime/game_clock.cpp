/*
 * Keeps the game's time as an offset to the device's clock and converts it to dates, game days and
 * texts. setServerTime sets the offset, which is 0 until then, and preciseGameTime adds it to the
 * clock's reading. timeOf and calendarOf convert between seconds and dates by counting whole days,
 * and the other date functions build on them or on floorDivide.
 */
#include "runtime/game_clock.h"

#include <ctime>

#include <chrono>

#include "host/clock.h"
#include "runtime/shown_id.h"

namespace {
constexpr int64_t UTC_PLUS_8 = 8 * 3600;
double serverOffset = 0;
}  // namespace

int64_t gameTime() { return int64_t(std::floor(preciseGameTime())); }

double preciseGameTime() { return hostClock.now() + serverOffset; }

void setServerTime(int64_t seconds) {
    // The player's own world uses the device's clock. A friend's server only tells its whole seconds, and the game's
    // time must not be ahead of it. Otherwise the game would call something free that the server still charges for.
    const double device = hostClock.now();
    // At device time 100.7 and server time 100, the player's own world gets the offset 0, so that
    // the time keeps its fraction. For a friend's server the offset is -0.7, and the game's time
    // goes on from exactly 100.
    serverOffset = double(seconds) - (idIsShownTo().empty() ? std::floor(device) : device);
}

int64_t timeOf(const Calendar& moment) {
    using namespace std::chrono;
    // Counts months from year 0 so that a month out of range moves the year: month 0 of 2024 gives
    // 24287, which is year 2023 and month 12.
    int64_t months = moment.year * 12 + moment.month - 1;
    year_month_day first{year(int(floorDivide(months, 12))), month(unsigned(months - floorDivide(months, 12) * 12 + 1)),
                         day(1)};
    int64_t days = sys_days(first).time_since_epoch().count() + moment.day - 1;
    return days * ONE_DAY_SEC + moment.hour * 3600 + moment.min * 60 + moment.sec - UTC_PLUS_8;
}

Calendar calendarOf(int64_t time) {
    using namespace std::chrono;
    int64_t local = time + UTC_PLUS_8, days = floorDivide(local, ONE_DAY_SEC), rest = local - days * ONE_DAY_SEC;
    year_month_day date{sys_days(std::chrono::days(days))};
    return {int(date.year()), unsigned(date.month()), unsigned(date.day()), rest / 3600, rest / 60 % 60, rest % 60};
}

std::string dateText(int64_t time, const char* format) {
    const Calendar moment = calendarOf(time);
    const std::tm fields{.tm_sec = int(moment.sec),
                         .tm_min = int(moment.min),
                         .tm_hour = int(moment.hour),
                         .tm_mday = int(moment.day),
                         .tm_mon = int(moment.month - 1),
                         .tm_year = int(moment.year - 1900)};
    char text[80];
    return {text, std::strftime(text, sizeof text, format, &fields)};
}

int weekdayOf(int64_t time) {
    int64_t days = floorDivide(time + UTC_PLUS_8, ONE_DAY_SEC);
    // Day 0, 1970-01-01, was a Thursday, hence the 4. Before 1970 the first remainder can be
    // negative, and adding 7 brings it back to 0 to 6.
    return int(((days + 4) % 7 + 7) % 7);
}

int64_t gameDayOf(int64_t time) { return floorDivide(time + DailyRefreshTime, ONE_DAY_SEC); }

// 05:00 in UTC+8 is 21:00 UTC of the day before, so the start of a game day lies 10800 seconds
// before a UTC midnight.
int64_t GetTimeTran(int64_t n, int64_t from) { return (gameDayOf(from) + n - 1) * ONE_DAY_SEC - DailyRefreshTime; }

bool checkIsInDuration(const Calendar& first, const Calendar& last) {
    // The hour must be given as 0 because a Calendar's hour is 12 by default. These days start at
    // midnight, not at 05:00.
    auto startOf = [](const Calendar& day) { return timeOf({day.year, day.month, day.day, 0}); };
    return startOf(first) <= gameTime() && gameTime() <= startOf(last);
}

Duration getTimeFromSeconed(int64_t seconds, bool forceHours) {
    Duration d{.minutes = seconds / 60};
    int64_t allHours = d.minutes / 60;
    d.days = allHours / 24;
    d.hours = allHours % 24;
    d.min = d.minutes % 60;
    d.sec = seconds % 60;

    auto two = [](int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    auto one = [](int64_t number, const char* unit) { return std::to_string(number) + unit; };
    d.clock = (d.hours > 0 || forceHours ? two(d.hours) + ":" : "") + two(d.min) + ":" + two(d.sec);
    d.brief = d.hours > 0 ? one(d.hours, "h") + one(d.min, "m") : one(d.min, "m") + (d.min > 10 ? "" : one(d.sec, "s"));
    d.ago = allHours >= 24 ? one(d.days, "天前")
            : allHours > 0 ? one(allHours, "小时前")
            : d.min > 0    ? one(d.min, "分钟前")
                           : "刚刚";
    return d;
}

int64_t GetTimeToFive(int64_t time) {
    const Calendar now = calendarOf(time ? time : gameTime());
    const int64_t passed = now.hour * 3600 + now.min * 60 + now.sec;
    // 18000 is 05:00 of the same day and 104400 is 05:00 of the next. At exactly 05:00 the result
    // is therefore 86400, not 0.
    return (now.hour < 5 ? 18000 : 104400) - passed;
}

std::string clockText(int64_t seconds) {
    seconds = std::max<int64_t>(seconds, 0);
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(seconds / 3600), int(seconds / 60 % 60), int(seconds % 60));
    return text;
}

std::string minutesText(int64_t seconds) {
    seconds = std::max<int64_t>(seconds, 0);
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d", int(seconds / 60), int(seconds % 60));
    return text;
}
