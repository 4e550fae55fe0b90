// Game time: the server's clock, carried on by the device's, with its calendar in UTC+8 and game days from 05:00 to
// 05:00.
#pragma once

constexpr int64_t ONE_DAY_SEC = 86400;
constexpr int64_t DailyRefreshTime = 10800;  // moves the start of a UTC day to 05:00 in UTC+8

// Rounds down, also before 1970 and for spans that run backwards.
constexpr int64_t floorDivide(int64_t a, int64_t b) { return a / b - (a % b < 0); }

// Seconds since 1970-01-01 UTC. The device's own time before the first login.
int64_t gameTime();
double preciseGameTime();
// What the account server said at the login.
void setServerTime(int64_t seconds);

// A moment on the wall clock of UTC+8. Fields out of range run on into the next or last one: day 0 is the last day of
// the month before.
struct Calendar {
    int64_t year = 1970, month = 1, day = 1, hour = 12, min = 0, sec = 0;
};
int64_t timeOf(const Calendar& moment);
Calendar calendarOf(int64_t time);
// 0 is Sunday.
int weekdayOf(int64_t time);
// That wall clock in a format of `strftime`: "%m-%d %H:%M".
std::string dateText(int64_t time, const char* format);

int64_t gameDayOf(int64_t time);
int64_t GetTimeToFive(int64_t time = 0);  // seconds to the next 05:00; 0 is now

// When game day n begins, counting the one that holds `from` as day 1.
int64_t GetTimeTran(int64_t n, int64_t from);
// Whether now lies between the starts of two days, both included.
bool checkIsInDuration(const Calendar& first, const Calendar& last);

// A length of time as the screens write it.
struct Duration {
    std::string clock;    // "01:02:05", or "02:05" below an hour; whole days are left out
    std::string brief;    // "1h2m", "12m", "2m5s"
    std::string ago;      // "刚刚", "5分钟前", "3小时前", "2天前"
    int64_t minutes = 0;  // in all
    int64_t days = 0, hours = 0, min = 0, sec = 0;
};
Duration getTimeFromSeconed(int64_t seconds, bool forceHours = false);
std::string clockText(int64_t seconds);    // "01:01:01", for countdowns within a day
std::string minutesText(int64_t seconds);  // "01:01", for those within an hour
