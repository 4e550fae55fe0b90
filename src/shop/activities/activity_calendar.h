// The dates of activities. Weeks begin on Monday at 05:00. Festival weeks and spending weeks alternate.
#pragma once

struct ActivityWeek {
    int64_t shown, begins, ends;  // the activity is announced from `shown` on, one day before it begins

    bool runs(int64_t time) const { return begins <= time && time < ends; }
    bool isShown(int64_t time) const { return shown < time && time < ends; }
};

int64_t firstActivityWeek();           // start of week 1, which was a festival week
int64_t activityWeekOf(int64_t time);  // number of the week that contains `time`
// Return the festival week or spending week that runs now, or else the next one.
ActivityWeek festivalWeek(int64_t time);
ActivityWeek spendingWeek(int64_t time);
// The welfare days: Monday and Tuesday of this week.
ActivityWeek welfareDays(int64_t time);

// True during a carnival, which lasts five days from the second and from the fourth Thursday of a month.
bool isCarnival(int64_t time);

// True if the player gets a festival's login gifts, which aren't given during a player's first seven days.
bool isOldEnoughForFestival(int64_t registered, int64_t time);
// The value of the event below: the player has logged in on that day, and then claimed the day's gift.
enum FestivalDay { FESTIVAL_DAY_WAITS = 1, FESTIVAL_DAY_CLAIMED };
// Returns the id of the timed event that stores whether the player has logged in on a day of the festival, and has
// claimed the gift. Days count from 1.
int64_t festivalDayEvent(int64_t festivalBegins, int64_t day);

enum FestivalGoals { FEST_GOALS_SIGN = 1, FEST_GOALS_RECHARGE, FEST_GOALS_COST };
// Returns the id of the timed event that stores that the reward for a festival goal was claimed. For goal 0, returns
// the id of the event that stores the progress.
constexpr int64_t festivalGoalEvent(int64_t mode, int64_t goal = 0) { return 7000100 + mode * 10000 + goal; }
