// Tests the dialogs for a player's name and portrait, for gift codes, and the switches of the settings.
#include "profile/name_dialogs.h"
#include "engine/audio.h"
#include "host/desktop.h"
#include "runtime/user_default.h"
#include "tests/game_test.h"

TEST_F(GameTest, TheSecondChangeOfNameCostsDiamonds) {
    enterGame();
    open("gui35Init");
    tap("改名");
    tap("确定");
    EXPECT_TRUE(sees("主公，请修改您的名称"));
    auto rename = [&](const std::string& name) {
        tap("name");
        for (int i = 0; i < 14; ++i) TextField::current()->backspace();
        driver.type(name);
        tap("确定");
        pass(0.3);
    };
    rename("常山赵云");
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), "常山赵云");
    EXPECT_FALSE(sees("修改名称")) << "closes with the answer";
    EXPECT_TRUE(sees("主公信息"));
    tap("close");
    give("mBasicInfo", "Gold", 499);
    open("CreatePlayerTip");
    EXPECT_TRUE(sees("500"));
    rename("燕人张飞");
    EXPECT_TRUE(sees("还需1钻石")) << screen();
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), "常山赵云");
}

TEST_F(GameTest, ClosingTheNameDialogKeepsTheOldName) {
    enterGame();
    const std::string name = GetPlayerBase().GetPlayerName();
    open("showCountryInfo");
    tap("随机");
    driver.back();
    EXPECT_TRUE(sees("以后每次改名需要500钻石"));
    driver.back();
    driver.back();
    EXPECT_FALSE(sees("主公信息"));
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), name);
    open("showCountryInfo");
    tap("随机");
    driver.back();
    tap("确定");
    pass(0.3);
    EXPECT_NE(GetPlayerBase().GetPlayerName(), name);
}

TEST_F(GameTest, ATakenNameCanBeCorrected) {
    enterGame();
    const std::string taken = game.server->standIn().base.read().playerName;
    open("showCountryInfo");
    tap("name");
    TextField::current()->text = taken;
    tap("SMGui07_02");
    tap("确定");
    until("该名字已有人使用", 1);
    EXPECT_TRUE(sees("主公信息") && sees(taken)) << screen();
}

TEST_F(GameTest, AForbiddenOldNameStaysUntilItIsChanged) {
    enterGame();
    for (const char* name : {"我❤️你", "云长 "}) {
        give("mPlayerBase", "playerName", name);
        open("showCountryInfo");
        driver.back();
        EXPECT_FALSE(sees("主公信息")) << screen();
        EXPECT_EQ(GetPlayerBase().GetPlayerName(), name);
    }
}

TEST_F(GameTest, APortraitCountsOnceItIsConfirmed) {
    enterGame();
    const int64_t first = GetPlayerBase().GetFaceImage();
    open("CreatePlayerTip");
    auto markSeventh = [&] {
        tap("avatar");
        pass(0.4);
        tap("QVMenu3502_01", 7);
    };
    markSeventh();
    driver.back();
    tap("随机");
    tap("确定");
    pass(0.3);
    EXPECT_EQ(GetPlayerBase().GetFaceImage(), first);
    open("CreatePlayerTip");
    markSeventh();
    tap("QVMenu3501_02");
    pass(0.3);
    EXPECT_EQ(GetPlayerBase().GetFaceImage(), 7);
    EXPECT_FALSE(sees("选择画像"));
}

TEST_F(GameTest, TheNewGuidesFirstNamingCanOnlyBeConfirmed) {
    enterGame();
    const std::string name = GetPlayerBase().GetPlayerName();
    give("mBasicInfo", "RookieStep", 0);
    open("CreatePlayerTip");
    driver.back();
    EXPECT_FALSE(driver.tap("close"));
    tap("确定");
    pass(0.3);
    EXPECT_NE(GetPlayerBase().GetPlayerName(), name) << "another one was proposed";
    EXPECT_FALSE(sees("修改名称"));
}

TEST_F(GameTest, TheMatchThreeNameDialogGoesOnOnlyAfterThePlayersOwnName) {
    enterGame();
    give("mBasicInfo", "RookieStep", 0);
    int ledOn = 0;
    setNameCallback3.fillOnce([&] { ++ledOn; });
    open("Login11_init");
    EXPECT_TRUE(GetPlayerBase().GetPlayerName().ends_with("号"));
    auto rename = [&](const std::string& name) {
        tap("name");
        TextField::current()->text = name;
        tap("修改");
        pass(0.3);
    };
    rename("a=b");
    EXPECT_TRUE(sees("名字不能包含以下字符:"));
    EXPECT_EQ(ledOn, 0);
    rename(" 赵云 ");
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), "赵云");
    EXPECT_EQ(ledOn, 1);
    EXPECT_FALSE(sees("旅行家大名"));
    setNameCallback3.clear();
}

TEST_F(GameTest, TheFirstTapClearsAProposedNameAndAnEmptyFieldGetsItBack) {
    enterGame();
    give("mBasicInfo", "RookieStep", 0);
    open("Login11_init");
    const std::string proposed = GetPlayerBase().GetPlayerName();
    const auto write = [this](const std::string& more) {
        tap("name");
        driver.type(more);
        TextField::current()->blur();
    };
    write("");
    EXPECT_TRUE(sees(proposed)) << screen();
    write("赵");
    write("云");
    tap("修改");
    pass(.3);
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), "赵云");
}

TEST_F(GameTest, RedeemCodesAreCheckedBeforeTheyAreSent) {
    enterGame();
    open("gui3504Init");
    tap("兑换");
    EXPECT_TRUE(sees("请输入兑换码"));
    pass(1.2);
    copyText("天下英雄是");
    tap("粘贴");
    tap("兑换");
    EXPECT_TRUE(sees("兑换码最多12个字符"));
}

TEST_F(GameTest, LoggingOutLeadsBackToTheTitle) {
    enterGame();
    open("SettingLayer_init");
    tap("音乐");
    EXPECT_FALSE(GetIsMusicOn());
    tap("切换账号");
    until("开始游戏");
    EXPECT_FALSE(GetIsMusicOn()) << "this switch belongs to the device";
    EXPECT_FALSE(g_client.IsInGame());
    tap("开始游戏");
    EXPECT_TRUE(until([] { return g_client.IsInGame(); }));
}
