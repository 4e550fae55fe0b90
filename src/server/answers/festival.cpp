#include "server/answers/festival.h"

#include "profile/event_flags.h"
#include "runtime/game_clock.h"
#include "server/answers.h"
#include "server/answers/welfare.h"
#include "server/server.h"
#include "shop/activities/activity_calendar.h"
#include "shop/activities/activity_rewards.h"

namespace {

Value switchDate(int64_t time) {
    const Calendar date = calendarOf(time);
    return {{"year", date.year}, {"month", date.month}, {"day", date.day}, {"hour", date.hour}};
}

// Returns the player's record of a count or a claimed reward in the current festival. The record expires when the
// festival ends.
CooldownRecord& festivalRecord(ServerPlayer& player, int64_t id) {
    return player.event(id, COOLDOWN_SEC, festivalWeek(serverNow()).ends - 1 - serverNow());
}

void countForFestival(ServerPlayer& player, FestivalGoals goals, int64_t diamonds) {
    if (festivalWeek(serverNow()).runs(serverNow()))
        festivalRecord(player, festivalGoalEvent(goals)).value() += diamonds;
}

// Returns the festival's dates, followed by values that change with the day, such as the number of fund buyers. The
// answer to a login brings these values, too.
Value activityTimes(Server& server) {
    auto day = [](int64_t time) {
        const Calendar date = calendarOf(time);
        return Value::array({date.year, date.month, date.day});
    };
    const int64_t now = serverNow();
    const ActivityWeek week = festivalWeek(now);
    return Value::array({{{"_begin", day(week.begins)}, {"_end", day(week.ends - ONE_DAY_SEC)}},
                         server.fundBuyers(),
                         server.firstGifts(),
                         calendarOf(GetTimeTran(1, now)).month,
                         activitySwitches(now)});
}

void tellFestival(Request& request) {
    request.extra = activityTimes(request.server);
    request.repeated = true;
}

// Sends the festival's dates again each morning, because a client may stay logged in for weeks.
void tellNewDay(Server& server, ServerPlayer& player) { player.push(SYS_BASIC, "activityTime", activityTimes(server)); }

// Notes that the player was here on this day of the festival, which earns them the day's gift.
void noteFestivalLogin(Server&, ServerPlayer& player) {
    const int64_t now = serverNow();
    const ActivityWeek week = festivalWeek(now);
    if (!week.runs(now) || !isOldEnoughForFestival(player.base.read().registTime, now)) return;
    int64_t& state =
        festivalRecord(player, festivalDayEvent(week.begins, (now - week.begins) / ONE_DAY_SEC + 1)).value();
    state = std::max<int64_t>(state, FESTIVAL_DAY_WAITS);
}

void festivalDay(Request& request) {
    const int64_t day = request.integer(1);
    request.need(day >= 1 && day <= FestRewardTab.size(), ERROR_INDEX);
    CooldownRecord* came = request.player.event(festivalDayEvent(festivalWeek(request.now).begins, day));
    request.need(came && came->value() == FESTIVAL_DAY_WAITS && festivalWeek(request.now).runs(request.now));
    came->value() = FESTIVAL_DAY_CLAIMED;
    request.reward(FestRewardTab[day].rewards);
}

void festivalGoal(Request& request) {
    ServerPlayer& player = request.player;
    const int64_t mode = request.integer(1), goal = request.integer(3);
    const RewardTable* goals = festivalGoalList(mode);
    request.need(goals && request.integer(2) == 1 && goal >= 1 && goal <= goals->size(), ERROR_INDEX);
    request.need(festivalWeek(request.now).runs(request.now));
    auto& progress = festivalRecord(player, festivalGoalEvent(mode)).Flag;
    if (mode == FEST_GOALS_SIGN) {
        request.need(goal == std::countr_one(uint64_t(progress[SIGNED_DAYS])) + 1 &&
                     gameDayOf(progress[LAST_SIGNED]) < gameDayOf(request.now));
        progress[SIGNED_DAYS] |= int64_t(1) << (goal - 1);
        progress[LAST_SIGNED] = request.now;
    } else {
        request.need(progress[0] >= (*goals)[goal].needs() && !player.event(festivalGoalEvent(mode, goal)));
        festivalRecord(player, festivalGoalEvent(mode, goal)).value() = 1;
    }
    request.extra = {{"mode", mode}, {"type", 1}};
    request.reward((*goals)[goal].rewards);
}

}  // namespace

Value activitySwitches(int64_t now) {
    Value switches = {{"G_OpenChat", 1}, {"Welfare_Activity_Time", switchDate(firstActivityWeek())}};
    auto tell = [&](const std::string& activity, const ActivityWeek& week) {
        switches[activity + "_Activity_Time1"] = switchDate(week.shown);
        switches[activity + "_Activity_Time2"] = switchDate(week.begins);
        switches[activity + "_Activity_Time3"] = switchDate(week.ends);
    };
    tell("Cost", spendingWeek(now));
    tell("Double", spendingWeek(now));
    tell("FestShop", festivalWeek(now));
    return switches;
}

void countSpending(ServerPlayer& player, int64_t diamonds) {
    player.today(COOL_TODAY_COST_GOLD).value() += diamonds;
    player.push(SYS_BASIC, "UpdateDailyCostInfo");
    if (CooldownRecord* activity = player.event(COOL_COST_ACTIVITY)) {
        activity->value() += diamonds;
        player.push(SYS_BASIC, "UpdateCostInfo");
    }
    countForFestival(player, FEST_GOALS_COST, diamonds);
    countWelfare(player, WELFARE_SPENT, diamonds);
}

void countRecharge(ServerPlayer& player, int64_t diamonds) {
    player.today(COOL_TODAY_RECHARGE_GOLD).value() += diamonds;
    countForFestival(player, FEST_GOALS_RECHARGE, diamonds);
    countWelfare(player, WELFARE_RECHARGED, diamonds);
}

void loadFestivalAnswers() {
    everyLogin(SYS_BASIC, "activityTime", tellFestival);
    everyDay(tellNewDay);
    everyDay(noteFestivalLogin);
    answer(SYS_BASIC, "fest", festivalDay);
    answer(SYS_BASIC, "festSuperActivityReward", festivalGoal);
}
