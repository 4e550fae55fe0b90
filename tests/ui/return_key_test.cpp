// Tests the return key, and the game's start through an invitation.
#include "engine/director.h"
#include "host/desktop.h"
#include "host/device.h"
#include "host/settings.h"
#include "login/launcher.h"
#include "login/reconnect.h"
#include "net/channels.h"
#include "runtime/game_clock.h"
#include "server/simulated_players.h"
#include "social/social_mgr.h"
#include "tests/game_test.h"
#include "ui/window_stack.h"

TEST_F(GameTest, TheReturnKeyAsksBeforeLeavingInSomeChannels) {
    auto back = [this] { driver.back(), pass(.5); };
    enterGame();
    pass(3);
    back();
    EXPECT_FALSE(sees("退出游戏"));

    const Device own = device();
    const auto channel = std::exchange(channelPackageID, CHANNEL_PACKAGE_LESHI);
    Device other = own;
    other.ios = true;  // on iOS the game doesn't read the sales channel from its package
    setDevice(other);
    open("QuestLayer_init");
    back();
    EXPECT_FALSE(sees("活跃度"));
    EXPECT_FALSE(sees("退出游戏")) << "an open window goes first";
    back();
    EXPECT_TRUE(sees("点能量未用完哦～"));
    back();
    EXPECT_FALSE(sees("退出游戏"));

    give("mBasicInfo", "Stamina", 3);
    give("mBasicInfo", "StaminaUpTime", gameTime() - 150);
    back();
    EXPECT_TRUE(sees("7分钟后就能继续闯关咯～"));
    EXPECT_FALSE(exitWanted);
    tap("XCMenu25_01");
    EXPECT_TRUE(exitWanted);
    setDevice(own);
    channelPackageID = channel;
}

TEST_F(GameTest, AnInvitationMakesItsSenderAnIntimateFriend) {
    auto comeBackThrough = [this](const std::string& extension) {
        settings().set("ChatLaunchData", extension);
        OnEnterForeground();
        pass(1);
    };
    enterGame();
    for (const char* nobody : {"", "{", R"({"id":"x"})", R"({"id":"987654321987"})"}) comeBackThrough(nobody);
    EXPECT_TRUE(GetSocialMgr().units.empty());
    comeBackThrough(R"({"id":")" + std::to_string(FIRST_SIMULATED_ID) + "\"}");
    ASSERT_TRUE(GetSocialMgr().units.contains(FIRST_SIMULATED_ID));
    EXPECT_EQ(GetSocialMgr().units.at(FIRST_SIMULATED_ID).Intimate, 1);
}

// The return key must close a window over the main screen, and nothing beneath it.
TEST_F(GameTest, TheReturnKeyClosesTheTopWindowAndNothingBeneath) {
    // Windows that the return key doesn't close. They close with a tap or by themselves, or wait for the network.
    const std::set<std::string> stay{"ShowNetWorking",        "ShowDialogTips", "ShowReloginTip",
                                     "ShowTimeErrorTip",      "SoulLayer_init", "ThemeWindow",
                                     "displayBossInfomation", "gui0104Init",    "pveCheckView"};
    enterGame();
    give("mBasicInfo", "HistoryMaxMap", 100301);
    give("mBasicInfo", "RoleLV", 60);
    auto openTab = [] {
        int tab = TAB_MARCH;
        while (tab < TAB_MINE && !openedTab(tab)) ++tab;
        return tab;
    };
    for (const std::string& name : openerNames()) {
        if (openerBelongsTo(name, "puzzle") || openerBelongsTo(name, "login")) continue;
        if (name == "BattleResultLayer_init") continue;  // this name leads back to where the last fight began
        SCOPED_TRACE(name);
        const NodePtr scene = director().scene();
        const auto before = scene->children();
        open(name);
        pass(3);
        if (director().scene() != scene) {
            gotoMainScene();
            pass(3);
            continue;
        }
        std::vector<NodePtr> opened;
        for (auto& child : scene->children())
            if (!std::ranges::count(before, child)) opened.push_back(child);
        if (!opened.empty() && keepsTouchesAway(*opened.back())) {
            const int tab = openTab();
            driver.back();
            EXPECT_EQ(openTab(), tab);
            EXPECT_EQ(opened.back()->onScreen(), stay.contains(name));
            for (size_t i = 0; i + 1 < opened.size(); ++i) EXPECT_TRUE(opened[i]->onScreen()) << i;
        }
        for (auto& child : opened) child->remove();
        director().overlay()->removeChildren();
        pass(.1);
    }
}
