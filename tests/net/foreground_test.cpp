#include <gtest/gtest.h>

#include "host/clock.h"
#include "login/reconnect.h"

TEST(Foreground, ARatingCountsAfterTwentySecondsInTheStore) {
    hostClock.set(1715745600);
    int rated = 0;
    goStoreCallback.fillOnce([&] { ++rated; });
    for (int seconds : {19, 20}) {
        goingAppStore = true;
        OnEnterBackground();
        hostClock.advance(seconds);
        OnEnterForeground();
        EXPECT_FALSE(goingAppStore);
        EXPECT_EQ(rated, seconds - 19);
    }
    goStoreCallback.clear();
    hostClock.release();
}
