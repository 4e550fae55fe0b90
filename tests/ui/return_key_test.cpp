// The return key where no window answers it, and the game's start through an invitation.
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

TEST_F(GameTest, TheReturnKeyAsksBeforeLeavingInSomeChannels) {
    auto back = [this] { driver.back(), pass(.5); };
    enterGame();
    pass(3);
    back();
    EXPECT_FALSE(sees("退出游戏"));

    const Device own = device();
    const auto channel = std::exchange(channelPackageID, CHANNEL_PACKAGE_LESHI);
    Device other = own;
    other.ios = true;  // there the channel is told, not read from the package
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
