// Tests scenes, their music, and the screens behind which they load.
#include "ui/scene.h"

#include "dialogs/loading.h"
#include "engine/director.h"
#include "host/clock.h"
#include "runtime/user_default.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

namespace {

struct Scenes : GameTest {
    std::string running() { return director().scene()->name; }
};

TEST_F(Scenes, AnUnknownSceneChangesNothing) {
    bool built = false;
    switchScene("homeScene", [&](Node&) { built = true; });
    pass(.1);
    EXPECT_EQ(running(), "loadScene");
    EXPECT_FALSE(built);
}

TEST_F(Scenes, PlayTheirOwnMusicUnlessItIsOff) {
    g_CurrMusicFileName = "battle_win.mp3";
    switchScene("combatScene");
    pass(.1);
    EXPECT_EQ(g_CurrMusicFileName, "QV_BgmCity1.mp3");
    EXPECT_TRUE(SceneTable["combatScene"]);
    LuaUserDefault.setBoolForKey("isMusicOn", false);
    switchScene("loadScene");
    pass(.1);
    EXPECT_EQ(g_CurrMusicFileName, "QV_BgmCity1.mp3");
    EXPECT_FALSE(SceneTable["combatScene"]);
}

TEST_F(Scenes, LoadAsMuchAsFitsIntoAFrameBehindAScreenThatNothingCloses) {
    auto target = make<Node>();
    target->name = "target";
    int first = 0, second = 0;
    auto slowly = [&] {
        hostClock.advance(.003);
        return ++first;
    };
    loadingScene_init(slowly, make<Node>());
    pass(1. / 60);
    pass(1. / 60);
    EXPECT_EQ(first % 3, 0);
    EXPECT_LE(first, 6);
    isCanUseAndroidRerturnKey = true;
    driver.back();
    EXPECT_EQ(running(), "loadingScene");
    // A second loading screen takes the place of the first, and loads to its end.
    loadingScene_init([&] { return second += 25; }, target);
    pass(.2);
    EXPECT_EQ(running(), "target");
    EXPECT_EQ(second, 100);
    EXPECT_LT(first, 100);
    EXPECT_EQ(mGuiMgr.size(), 0);
}

}  // namespace
