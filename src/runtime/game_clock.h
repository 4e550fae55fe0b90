// Game time: the server's clock, carried on by the device's, with its calendar in UTC+8 and game days from 05:00 to
// 05:00.
#pragma once

constexpr int64_t ONE_DAY_SEC = 86400;
constexpr int64_t DailyRefreshTime = 10800;  // moves the start of a UTC day to 05:00 in UTC+8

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

int64_t gameDayOf(int64_t time);
