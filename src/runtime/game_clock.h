// Game time is the server's time. Its calendar uses UTC+8, and a game day lasts from 05:00 to 05:00.
#pragma once

constexpr int64_t ONE_DAY_SEC = 86400;
constexpr int64_t DailyRefreshTime = 10800;  // offset from the start of a UTC day to 05:00 in UTC+8

// Divides and rounds down, also for negative numbers such as times before 1970.
constexpr int64_t floorDivide(int64_t a, int64_t b) { return a / b - (a % b < 0); }

// The current game time in seconds since 1970-01-01 UTC. Before the first login it is the device's time.
int64_t gameTime();
double preciseGameTime();
// Sets the game time to the server's time, which the account server sends at login.
void setServerTime(int64_t seconds);

// Date and time in UTC+8. Fields may be out of range: day 0 is the last day of the month before.
struct Calendar {
    int64_t year = 1970, month = 1, day = 1, hour = 12, min = 0, sec = 0;
};
int64_t timeOf(const Calendar& moment);
Calendar calendarOf(int64_t time);
// The day of the week; 0 is Sunday.
int weekdayOf(int64_t time);
// Date and time in UTC+8 as text, in a format of `strftime`: "%m-%d %H:%M".
std::string dateText(int64_t time, const char* format);

int64_t gameDayOf(int64_t time);
int64_t GetTimeToFive(int64_t time = 0);  // seconds from `time` to the next 05:00; 0 means now

// The time at which game day n begins, if the game day of `from` is day 1.
int64_t GetTimeTran(int64_t n, int64_t from);
// True if the current time lies between the starts of the two days, both included.
bool checkIsInDuration(const Calendar& first, const Calendar& last);

// A length of time in the forms that the screens show.
struct Duration {
    std::string clock;    // the length as "01:02:05", or "02:05" below an hour; whole days are left out
    std::string brief;    // the time in short, such as "1h2m", "12m" or "2m5s"
    std::string ago;      // how long ago it was, such as "刚刚", "5分钟前", "3小时前" or "2天前"
    int64_t minutes = 0;  // the whole length in minutes
    int64_t days = 0, hours = 0, min = 0, sec = 0;
};
Duration getTimeFromSeconed(int64_t seconds, bool forceHours = false);
std::string clockText(int64_t seconds);    // a time such as "01:01:01", for countdowns of less than a day
std::string minutesText(int64_t seconds);  // a time such as "01:01", for countdowns of less than an hour
