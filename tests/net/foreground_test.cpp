// Tests what happens when the game goes into the background and returns.
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/audio.h"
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

TEST(Foreground, AMinimisedGameIsSilent) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    openAudio();
    playMusic("QV_BgmCity1.mp3");
    playEffect("boss_comes");
    OnEnterBackground();
    setEffectVolume(1);  // a screen that opens in the meantime may set the volume
    playEffect("boss_falls");
    EXPECT_EQ(Mix_Playing(-1), 0);
    EXPECT_TRUE(Mix_PausedMusic());
    OnEnterForeground();
    playEffect("boss_falls");
    EXPECT_EQ(Mix_Playing(-1), 1);
    EXPECT_FALSE(Mix_PausedMusic());

    // Music that was paused before stays paused.
    pauseMusic();
    OnEnterBackground();
    OnEnterForeground();
    EXPECT_TRUE(Mix_PausedMusic());
    closeAudio();
}
