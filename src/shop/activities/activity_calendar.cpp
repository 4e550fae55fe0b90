#include "shop/activities/activity_calendar.h"

#include "profile/cooldown_record.h"
#include "runtime/game_clock.h"

namespace {
constexpr int64_t ACTIVITY_WEEK = 7 * ONE_DAY_SEC;

ActivityWeek weekNumbered(int64_t week, int64_t days = 7) {
    const int64_t begins = firstActivityWeek() + (week - 1) * ACTIVITY_WEEK;
    return {begins - ONE_DAY_SEC, begins, begins + days * ONE_DAY_SEC};
}
}  // namespace

int64_t firstActivityWeek() { return timeOf({2020, 1, 6, 5}); }
int64_t activityWeekOf(int64_t time) { return std::max<int64_t>(time - firstActivityWeek(), 0) / ACTIVITY_WEEK + 1; }

ActivityWeek festivalWeek(int64_t time) { return weekNumbered(activityWeekOf(time) / 2 * 2 + 1); }
ActivityWeek spendingWeek(int64_t time) { return weekNumbered((activityWeekOf(time) + 1) / 2 * 2); }
ActivityWeek welfareDays(int64_t time) { return weekNumbered(activityWeekOf(time), 2); }

bool isCarnival(int64_t time) {
    constexpr int THURSDAY = 4, DAYS = 5;
    const int64_t today = GetTimeTran(1, time), since = (weekdayOf(today) + 7 - THURSDAY) % 7;
    const int64_t nth = (calendarOf(today - since * ONE_DAY_SEC).day + 6) / 7;
    return since < DAYS && (nth == 2 || nth == 4);
}

bool isOldEnoughForFestival(int64_t registered, int64_t time) { return gameDayOf(time) - gameDayOf(registered) > 7; }

int64_t festivalDayEvent(int64_t festivalBegins, int64_t day) {
    const Calendar first = calendarOf(festivalBegins);
    const int64_t daysOfMonth = calendarOf(timeOf({first.year, first.month + 1, 0})).day;
    return joinedId(COOL_FEST, (first.day + day - 1) % daysOfMonth);
}
