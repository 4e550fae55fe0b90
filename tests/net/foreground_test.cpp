#include <gtest/gtest.h>

#include "host/clock.h"
#include "net/connection.h"

TEST(Foreground, ARatingCountsAfterTwentySecondsInTheStore) {
    hostClock.set(1715745600);
    int rated = 0;
    for (int seconds : {19, 20}) {
        goStoreCallback = [&] { ++rated; };
        OnEnterBackground();
        hostClock.advance(seconds);
        OnEnterForeground();
        EXPECT_FALSE(goStoreCallback);
        EXPECT_EQ(rated, seconds - 19);
    }
    hostClock.release();
}
