#include "profile/notification_schedule.h"

#include "engine/game_name.h"
#include "home/town/dungeon_mgr.h"
#include "home/town/town.h"
#include "host/clock.h"
#include "host/notifications.h"
#include "net/player.h"
#include "profile/basic_info.h"
#include "profile/notification_ids.h"
#include "quests/guide/guide_steps.h"
#include "runtime/game_clock.h"

namespace {
enum { OPENING = 1, UPGRADING = 3 };  // states of one of the town's dungeons

struct Reminder {
    int64_t delay = 0;  // seconds until the reminder; 0 for no reminder
    int64_t repeat = 0;
    std::string text;
};

// Returns the seconds until the next time of day `hour`:`minute`; tomorrow's if it is past.
int64_t untilClock(int64_t hour, int64_t minute) {
    const int64_t now = gameTime();
    Calendar at = calendarOf(now);
    at.hour = hour, at.min = minute, at.sec = 0;
    if (timeOf(at) <= now) ++at.day;
    return timeOf(at) - now;
}

// Returns the reminder of the next meal at `hour`. The player can't have claimed that meal yet, because each one can
// only be claimed from its hour on.
Reminder meal(int64_t hour, const char* text) { return {untilClock(hour, 0), ONE_DAY_SEC, text}; }

Reminder dungeon(int layer, int64_t state, const char* text) {
    for (auto& [index, one] : GetDungeon().units)
        if (index % 10 == layer && one.DungeonStatus == state)
            return {one.OpenTime - gameTime(), 0, numbered(text, layer)};
    return {};
}

Reminder reminderOf(int id) {
    if (id == QV_NOTIFY_STAMINA_FULL)
        return {GetBasicInfo().getStaminaAndRemainFullTimeAndNextRemainTime().secondsToFull, 0,
                "主公，您的体力满了，快上线带领兄弟们继续征战吧！"};
    if (id == QV_NOTIFY_STAMINA_FREE(1)) return meal(12, "主公，快上线领取60点体力午餐，体力满了好征战！");
    if (id == QV_NOTIFY_STAMINA_FREE(2)) return meal(18, "主公，快上线领取60点体力晚餐，不来被抢光了！");
    if (id == QV_NOTIFY_STAMINA_FREE(3)) return meal(21, "主公，快上线领取60点体力夜宵，特地为你加餐的！");
    if (id == QV_NOTIFT_PVP_REWARD)
        return {untilClock(20, 30), ONE_DAY_SEC, "主公，竞技场21点关闭，要获得更多奖励，快上线往前冲榜啊！"};
    if (id > QV_NOTIFY_DUNGEON_UNLOCK(0) && id <= QV_NOTIFY_DUNGEON_UNLOCK(7))
        return dungeon(id - QV_NOTIFY_DUNGEON_UNLOCK(0), OPENING, "主公，第%d层地城已开启，快上线派遣武将围剿敌军。");
    if (id > QV_NOTIFY_DUNGEON_LV_UP(0) && id <= QV_NOTIFY_DUNGEON_LV_UP(7))
        return dungeon(id - QV_NOTIFY_DUNGEON_LV_UP(0), UPGRADING,
                       "主公，第%d层地城已经升级，快上线带领兄弟们继续征战吧！");
    if (id == QV_NOTIFY_DUNGEON_KILL_ALL_ENEMY)
        if (int64_t last = GetDungeon().GetNumOfDungeonRewardCanGet().lastEnd)
            return {last - gameTime(), 0, "报告主公，地城所有怪物都被我们围剿，快来收割战利品吧！"};
    return {};
}
}  // namespace

void QV_AlarmNotify(int id) {
    cancelNotification(id);
    if (!g_client.IsInGame()) return;
    const Reminder reminder = reminderOf(id);
    if (reminder.delay <= 0) return;
    scheduleNotification({.id = id,
                          .title = gameName(),
                          .text = reminder.text,
                          .at = hostClock.now() + double(reminder.delay),
                          .repeat = double(reminder.repeat)});
}

// Schedules reminders for what the player can use: stamina and meals only matter in the town.
void scheduleAllReminders() {
    if (GetBasicInfo().unit.RookieStep > STEP_ARENA) QV_AlarmNotify(QV_NOTIFT_PVP_REWARD);
    QV_AlarmNotify(QV_NOTIFY_DUNGEON_KILL_ALL_ENEMY);
    if (startsInTown || gui01_Table->isHome) {
        QV_AlarmNotify(QV_NOTIFY_STAMINA_FULL);
        for (int n = 1; n <= 3; ++n) QV_AlarmNotify(QV_NOTIFY_STAMINA_FREE(n));
    }
    for (int n = 1; n <= 6; ++n) {
        QV_AlarmNotify(QV_NOTIFY_DUNGEON_UNLOCK(n));
        QV_AlarmNotify(QV_NOTIFY_DUNGEON_LV_UP(n));
    }
}
