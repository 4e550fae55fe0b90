// Tests particles, frame animations, music and sounds.
#include "engine/effects.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/fault.h"
#include "engine/files.h"
#include "engine/painter.h"

namespace {
struct EffectsTest : testing::Test {
    EffectsTest() {
        director().run(scene);
        takeFaults();
    }
    ~EffectsTest() override { director().run(make<Node>()); }
    void run(double seconds) {
        for (; seconds > 0; seconds -= .05) director().frame(.05);
    }
    NodePtr scene = make<Node>();
};
}  // namespace

TEST_F(EffectsTest, ABurstOfParticlesEndsByItself) {
    auto sparks = scene->add(make<Particles>("sparks"));
    auto petals = scene->add(make<Particles>("petals"));
    run(.3);
    EXPECT_FALSE(sparks->finished());
    run(2);
    EXPECT_TRUE(sparks->finished());
    EXPECT_FALSE(petals->finished());
    sparks->restart();
    EXPECT_FALSE(sparks->finished());
    EXPECT_EQ(takeFaults(), std::vector<std::string>{});
    make<Particles>("no such effect");
    EXPECT_EQ(takeFaults().size(), 1u);
}

TEST_F(EffectsTest, FrameAnimationsPlayOnceOrRepeat) {
    int ends = 0;
    auto drawing = scene->add(make<FrameAnimation>("SMCommon06_", false));
    drawing->onEnd = [&] { ++ends; };
    run(3);
    EXPECT_EQ(ends, 1);
    drawing->play("SMCommon06_");
    run(3);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(takeFaults(), std::vector<std::string>{});
}

TEST_F(EffectsTest, MissingMusicAndSoundsAreReported) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    openAudio();
    playMusic("no such piece.mp3");
    EXPECT_EQ(currentMusic(), "no such piece.mp3");
    EXPECT_FALSE(playEffect("no such effect"));
    EXPECT_EQ(takeFaults().size(), 2u);
    closeAudio();
    EXPECT_EQ(currentMusic(), "");
}

TEST_F(EffectsTest, MusicGoesOnWhereItWasAfterTheSoundServerRestarts) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    openAudio();
    playMusic("QV_BgmCity1.mp3");
    Mix_SetMusicPosition(30);
    auto restartSoundServer = [] {
        SDL_Event lost{.adevice = {.type = SDL_AUDIODEVICEREMOVED, .which = 2}};
        SDL_PushEvent(&lost);
        EXPECT_TRUE(Screen::events());
    };
    restartSoundServer();
    EXPECT_GE(Mix_GetMusicPosition(nullptr), 30);
    EXPECT_FALSE(Mix_PausedMusic());
    pauseMusic();
    restartSoundServer();
    EXPECT_TRUE(Mix_PausedMusic());

    // Without a sound server, the game keeps trying to open the sound device.
    setenv("SDL_AUDIODRIVER", "no such driver", 1);
    restartSoundServer();
    EXPECT_FALSE(SDL_WasInit(SDL_INIT_AUDIO));
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    run(1.1);
    EXPECT_GE(Mix_GetMusicPosition(nullptr), 30);
    closeAudio();

    // The same holds if there is no sound server yet when the game starts.
    setenv("SDL_AUDIODRIVER", "no such driver", 1);
    openAudio();
    playMusic("QV_BgmCity1.mp3");
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    run(1.1);
    EXPECT_TRUE(Mix_PlayingMusic());
    closeAudio();
}
