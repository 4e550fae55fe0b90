// Tests which limited-time activities are open for a version and a time.
#include "net/remote_config.h"

#include <gtest/gtest.h>

#include "host/clock.h"
#include "runtime/client_version.h"
#include "runtime/game_clock.h"

TEST(RemoteConfig, VersionConditions) {
    constexpr int64_t VERSION = 106002003;
    struct {
        const char* condition;
        bool holds;
    } cases[]{
        {">=1.6.2", true},
        {"<1.6.2.3", false},
        {"= 1.6.2.3", true},
        {">1.5 && <1.6", false},
        {"<1 || >1.6", true},
        {"", false},
        {"1.6.2", false},
        {">=1.6.2 ||", false},
        {">=1.6.2.3.4", false},
        {">=1.6; os.exit()", false},
        {"<99999999999999999", false},
    };
    for (auto& [condition, holds] : cases) EXPECT_EQ(versionConditionHolds(condition, VERSION), holds) << condition;
}

TEST(RemoteConfig, ActivitiesOpenEndAndAreRanked) {
    SERVER_VERSION = 106002003;
    remoteConfig.LIMIT_ACTIVITY_IDS = {7};
    // clang-format off
    remoteConfig.LIMIT_ACTIVITY_MAP = {
        {"7", {{"checkVersionStr", ">=1.6"},
               {"title", "春节"},
               {"context", "活动开启"},
               {"openTime", {{{"startTime", {{"hour", 20}}}, {"endTime", {{"hour", 20}}}}}},
               {"rewardTime", {{"startTime", {{"hour", 20}}}, {"endTime", {{"hour", 21}}}}}}},
        {"8", {{"checkVersionStr", ">=2"}, {"readyTime", {{"startTime", {{"hour", 0}}}, {"endTime", {{"hour", 23}}}}}}},
    };
    // clang-format on
    auto at = [](int64_t hour, int64_t min) {
        hostClock.set(double(timeOf({2026, 2, 3, hour, min, 59}) - (gameTime() - int64_t(hostClock.now()))));
        UpdateLimitActivtyDataByHttpDownload();
        return limitActivities;
    };
    const LimitActivities NONE, OPEN{true, "春节", "活动开启"}, RANKED{.showLimitRank = true, .limitActivityID = "7"};
    EXPECT_EQ(at(19, 59), NONE);
    EXPECT_EQ(at(20, 0), OPEN);
    EXPECT_EQ(at(20, 59), OPEN);
    EXPECT_EQ(at(21, 30), RANKED);
    EXPECT_EQ(at(22, 0), NONE);
    hostClock.release();
    remoteConfig = {};
}
