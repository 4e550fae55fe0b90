#include "server/timed_events.h"

#include "guild/war/war_rules.h"
#include "home/mine/mine_rules.h"
#include "modes/challenges/attempts.h"
#include "modes/mode_rewards.h"
#include "profile/role_level.h"
#include "profile/stamina_rules.h"
#include "profile/vip_privileges.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "server/pocket_money.h"
#include "server/request.h"
#include "shop/activities/activity_calendar.h"
#include "shop/activities/activity_rewards.h"
#include "shop/recharge_table.h"

int64_t endOfSeason(int64_t time) {
    Calendar day = calendarOf(time - 5 * 3600);  // the calendar day on which this game day began
    int untilMonday = (8 - weekdayOf(time - 5 * 3600)) % 7;
    return timeOf({day.year, day.month, day.day + (untilMonday ? untilMonday : 7), 5}) - 1;
}

int64_t startOfPeriod(int64_t worldBegan, int64_t time) {
    int64_t first = endOfGameDay(worldBegan) + 1 - ONE_DAY_SEC;
    return first + (std::max(time, first) - first) / PERIOD_SECONDS * PERIOD_SECONDS;
}

int64_t daysAway(const ServerPlayer& player, int64_t most) {
    const VisitNotes& visit = player.notes.read<VisitNotes>();
    return std::clamp<int64_t>(visit.day - visit.dayBefore, 1, most);
}

void completeEvents(ServerPlayer& player, int64_t worldBegan) {
    int64_t now = serverNow();
    using Flags = std::array<int64_t, 6>;
    auto running = [&](int64_t id, int64_t start, int64_t end, Flags flags = {}) {
        if (player.event(id)) return;
        CooldownRecord record = makeCooldown(id, COOLDOWN_SEC, end - start, 0, start);
        record.Flag = flags;
        player.events.add(record);
    };
    auto always = [&](int64_t id, Flags flags = {}) {
        if (!player.event(id)) player.event(id, COOLDOWN_INFI).Flag = flags;
    };

    int64_t period = startOfPeriod(worldBegan, now), periodEnd = period + PERIOD_SECONDS - 1;
    const int64_t floorsPassed = towerSeasonStart(player.event(COOL_TOWER_BEST, COOLDOWN_INFI).value());
    running(COOL_ENDLESSTOWER_FLOOR, now, endOfSeason(now), {floorsPassed, floorsPassed, MOST_ATTEMPTS, now});
    running(COOL_ARENA_COUNT, now, endOfSeason(now), {MOST_ATTEMPTS, now});
    for (int64_t id : {COOL_DAILY_SIGN, COOL_DAILY_RECHARGE, COOL_DAILY_COST}) running(id, period, periodEnd);
    if (const ActivityWeek week = spendingWeek(now); week.runs(now))
        running(COOL_COST_ACTIVITY, week.begins, week.ends - 1);
    running(COOL_WORLD_BOSS_SIGN, period, periodEnd, {1, 0});
    for (int64_t id : {COOL_DAILY_SIGN_COUNT, COOL_DAILY_COST_COUNT, COOL_DAILY_RECHARGE_COUNT})
        always(id, {0, startOfPeriod(worldBegan, worldBegan)});

    pocketMoney(player);
    always(COOL_HEROSHOP_REFRESH);
    always(COOL_HUNT_TREASURE, {HUNTS_A_DAY, 1});
    always(COOL_HUNT_ASSIST);
    always(COOL_HUNT_HELP_OTHERS);
    always(COOL_STARWAR_FREETIME);
    always(COOL_EVENT_GOLD_FIRST_CHARGE);
    always(COOL_FREE_CARD1);
    always(COOL_FREE_CARD2);
    always(COOL_ROOKIE_REWARD);

    // Events that remember which one-time rewards the player has claimed.
    always(COOL_FIRST_RECHARGE);
    always(COOL_FUND_BUY);
    for (int level = VipLevelMin; level <= VipLevelMax; ++level) always(COOL_VIP_GIFT + level);
    for (size_t row = 1; row <= RECHARGE_ROWS.size(); ++row) always(COOL_FIRST_BUY + int64_t(row));
    for (int64_t tier = 1; tier <= FundData.selfReward.size(); ++tier) always(COOL_FUND_SELF_REWARD + tier);
    for (int64_t tier = 1; tier <= FundData.freeReward.size(); ++tier) always(COOL_FUND_FREE_REWARD + tier);
    for (int slot = 1; slot <= 3; ++slot) always(COOL_TREASURE_WORKINDEX + slot);

    int64_t registered = player.base.read().registTime;
    always(COOL_WELFARE_SELF_TIME, {endOfSeason(registered) + 1});
}

void refill(int64_t& count, int64_t& mark, int64_t seconds, int64_t top) {
    const int64_t now = serverNow();
    const Attempts grown = attemptsAfter(count, now - mark, seconds, top);
    count = grown.left;
    mark = grown.secondsToNext ? now + grown.secondsToNext - seconds : now;
}

void refillSkillPoints(BasicRecord& basic) {
    refill(basic.SkillPoint, basic.SkillLastTime, GetSkillPointRevertTime(basic), Max_SkillExp);
}

void addStamina(BasicRecord& basic, int64_t amount) {
    refill(basic.Stamina, basic.StaminaUpTime, STAMINA_RECV_TIME, basic.MaxStamina);
    basic.Stamina += amount;
}

void raiseRoleLevel(BasicRecord& basic, int64_t level) {
    while (basic.RoleLV < level) addStamina(basic, RoleLvUpExpend(++basic.RoleLV).grant);
    basic.MaxStamina = std::max(basic.MaxStamina, RoleLvUpExpend(basic.RoleLV).stamina);
}

void growByExperience(BasicRecord& basic) {
    while (basic.RoleLV < ROLE_LEVEL_MAX) {
        const int64_t needed = RoleLvUpExpend(basic.RoleLV + 1).experience;
        if (basic.RoleEXP < needed) return;
        basic.RoleEXP -= needed;
        raiseRoleLevel(basic, basic.RoleLV + 1);
    }
}

CooldownRecord* refilledEvent(ServerPlayer& player, int64_t id) {
    CooldownRecord* event = player.event(id);
    if (!event) return nullptr;
    auto& flag = event->Flag;
    auto grow = [&](size_t tries, int64_t seconds, int64_t top) { refill(flag[tries], flag[tries + 1], seconds, top); };
    if (id == COOL_ENDLESSTOWER_FLOOR) grow(TOWER_TRIES, ATTEMPT_SECONDS, MOST_ATTEMPTS);
    if (id == COOL_ARENA_COUNT) grow(TRIES_LEFT, ATTEMPT_SECONDS, MOST_ATTEMPTS);
    if (id == COOL_COUNTRYWAR_ATTACK) grow(TRIES_LEFT, WAR_ATTACK_SECONDS, WAR_MOST_COUNTS);
    if (id == COOL_COUNTRYWAR_DIG) grow(TRIES_LEFT, WAR_DIG_SECONDS, WAR_MOST_COUNTS);
    return event;
}

static void resetDailyEvents(Server&, ServerPlayer& player) {
    if (auto* shop = player.event(COOL_HEROSHOP_REFRESH)) shop->value() = 0;
    if (auto* hunt = player.event(COOL_HUNT_TREASURE)) hunt->Flag[HUNT_LEFT] = HUNTS_A_DAY;
    if (auto* helps = player.event(COOL_HUNT_HELP_OTHERS)) helps->value() = 0;
}

void loadTimedEvents() { everyDay(resetDailyEvents); }
