// Tests warnings inside the game, reminders that the device shows while the game is closed, and teasers, which announce
// the next day's reward.
#include "dialogs/data_notices.h"
#include "dialogs/offline_reward.h"
#include "dialogs/teasers.h"
#include "engine/director.h"
#include "host/clock.h"
#include "host/notifications.h"
#include "profile/notification_ids.h"
#include "profile/notification_schedule.h"
#include "runtime/game_clock.h"
#include "shop/activities/activity_requests.h"
#include "tests/game_test.h"

namespace {

struct Reminders : GameTest {
    // Schedules a reminder, and returns the seconds until the device shows it, or -1 if it wasn't scheduled.
    int64_t delayOf(int id) {
        QV_AlarmNotify(id);
        auto found = scheduledNotifications().find(id);
        return found == scheduledNotifications().end() ? -1 : std::llround(found->second.at - hostClock.now());
    }
};

TEST_F(Reminders, ShowOnceForEachTimeTheyAreArmed) {
    EXPECT_FALSE(ShowDataConflictTip());
    armDataConflictTip(1007, "早上");
    armDataConflictTip(1015, "中午");
    EXPECT_TRUE(ShowDataConflictTip());
    pass(.1);
    EXPECT_TRUE(sees("最近数据：15关，中午"));
    EXPECT_FALSE(ShowDataConflictTip());
    EXPECT_FALSE(ShowOfflineTip());
}

TEST_F(Reminders, RemindersComeAtTheirHours) {
    EXPECT_EQ(delayOf(QV_NOTIFT_PVP_REWARD), -1);  // no player has logged in yet
    enterGame();
    const int64_t now = gameTime();
    Calendar today = calendarOf(now);
    auto at = [&](int64_t hour, int64_t minute) {
        return timeOf({today.year, today.month, today.day, hour, minute, 0}) - now;
    };
    EXPECT_EQ(delayOf(QV_NOTIFY_STAMINA_FREE(1)), at(36, 0));  // noon has passed, so the reminder is for the next day
    EXPECT_EQ(delayOf(QV_NOTIFY_STAMINA_FREE(2)), at(18, 0));
    EXPECT_EQ(delayOf(QV_NOTIFT_PVP_REWARD), at(20, 30));
    EXPECT_EQ(delayOf(QV_NOTIFY_STAMINA_FULL), -1);  // the stamina is full already
    EXPECT_EQ(delayOf(QV_NOTIFY_DUNGEON_UNLOCK(7)), -1);

    // After midnight, the next noon is that of the same day, although the record of the last lunch stays until 5:00.
    GetDailyStamina(1);
    pass(1);
    hostClock.set(double(now + at(25, 0)));
    EXPECT_EQ(delayOf(QV_NOTIFY_STAMINA_FREE(1)), at(36, 0) - at(25, 0));
}

TEST_F(Reminders, ABagFullOfUnwornPiecesWarns) {
    enterGame();
    const Value record{{"lastLogoutTime", gameTime() - 59}, {"rewardTab", {{"equip", {{10024102, 1}}}}}};
    int closed = 0;
    showOfflineRewardTip({}, record, [&] { ++closed; });
    pass(.4);
    EXPECT_TRUE(sees("00分59秒"));
    EXPECT_FALSE(sees("背包已满"));
    tap("收下");
    EXPECT_EQ(closed, 1);
    give("mBasicInfo", "ItemPackageNum", 0);
    showOfflineRewardTip({}, {{"rewardTab", {{"equip", Value::array()}}}});
    pass(.4);
    EXPECT_TRUE(sees("背包已满")) << "which is why none has come";
}

TEST_F(Reminders, TeasersNameTheNextHeroOfTheSignIn) {
    enterGame();
    auto tease = [&] { return showGui0119Tips1(director().scene()); };
    EXPECT_FALSE(tease());
    give("mBasicInfo", "SevenMask", 1);
    give("mBasicInfo", "SevenTime", gameTime());
    EXPECT_TRUE(tease());
    pass(.1);
    EXPECT_TRUE(sees("明日登录可领"));
    give("mBasicInfo", "SevenTime", gameTime() - 86400);
    EXPECT_FALSE(tease());  // the sign-in's reward for today waits, so tomorrow's isn't announced yet
    EXPECT_TRUE(showGui0119Tips2(director().scene()));
}

}  // namespace
