// When the activities run. Weeks begin on Monday at 05:00; festival weeks and spending weeks take turns.
#pragma once

struct ActivityWeek {
    int64_t shown, begins, ends;  // it is announced a day before it begins

    bool runs(int64_t time) const { return begins <= time && time < ends; }
    bool isShown(int64_t time) const { return shown < time && time < ends; }
};

int64_t firstActivityWeek();           // when week 1, a festival, began
int64_t activityWeekOf(int64_t time);  // its number
// The one that runs, else the next.
ActivityWeek festivalWeek(int64_t time);
ActivityWeek spendingWeek(int64_t time);
// Monday and Tuesday of this week.
ActivityWeek welfareDays(int64_t time);

// Five days from a month's second and from its fourth Thursday.
bool isCarnival(int64_t time);

// The festival's login gifts are not for a player's first seven days.
bool isOldEnoughForFestival(int64_t registered, int64_t time);
// The timed event of a festival's day, counted from 1.
int64_t festivalDayEvent(int64_t festivalBegins, int64_t day);

enum FestivalGoals { FEST_GOALS_SIGN = 1, FEST_GOALS_RECHARGE, FEST_GOALS_COST };
// The timed event of a claimed goal; that of goal 0 holds the progress.
constexpr int64_t festivalGoalEvent(int64_t mode, int64_t goal = 0) { return 7000100 + mode * 10000 + goal; }
