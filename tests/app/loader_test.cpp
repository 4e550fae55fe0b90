// Tests the game's start: the loader's steps and percentages, failures, updated files, and the settings that the last
// step applies.
#include "app/loader.h"
#include "server/server.h"

#include <gtest/gtest.h>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/desktop.h"
#include "host/log.h"
#include "host/updater.h"
#include "login/launcher.h"
#include "net/remote_config.h"
#include "runtime/client_version.h"
#include "runtime/repository.h"
#include "server/version_check.h"
#include "tests/game_test.h"

namespace {

TEST(Loader, StepsThroughItsModulesInEightyFrames) {
    std::vector<int> ran, shown;
    std::vector<LoadStep> steps = modules();
    for (LoadStep& step : steps) step.modules = {{"note", [&ran, number = step.number] { ran.push_back(number); }}};
    Loader loader(steps);
    loader.onProgress = [&](int percent) { shown.push_back(percent); };
    int frames = 0;
    for (; !loader.done(); ++frames) loader.frame();
    loader.frame();
    EXPECT_EQ(frames, 80);
    EXPECT_EQ(ran.size(), steps.size()) << "a step is skipped, or two have one number";
    EXPECT_EQ((std::vector(shown.begin(), shown.begin() + 4)), (std::vector{9, 14, 23, 24}));
    EXPECT_EQ(shown.back(), 100);
    EXPECT_EQ(shown.size(), 80u);
}

TEST(Loader, AModuleThatFailsDoesNotStopTheOthers) {
    std::string logged;
    logSink = [&](const std::string& line) { logged += line; };
    onLuaException = [](const std::string&) { throw std::runtime_error("bad listener"); };
    bool later = false;
    Loader loader({{25, {{"bad", [] { throw std::runtime_error("table"); }}, {"good", [&] { later = true; }}}}});
    while (!loader.done()) loader.frame();
    EXPECT_TRUE(later);
    EXPECT_TRUE(std::exchange(LuaExecError, false));
    EXPECT_NE(logged.find("bad: table"), std::string::npos);
    logSink = nullptr;
    onLuaException = nullptr;
}

struct StartTest : GameTest {
    ~StartTest() override { updatedAssets.clear(); }

    static void fetched(const std::string& file, const std::string& content) {
        writeFile(dataPath("updates/own/files/" + file), content);
        useFetchedUpdate();
    }
    void restart() {
        game.reopen(1);
        until("开始游戏");
    }
};

TEST_F(StartTest, AFailedStartDropsTheUpdateAndOffersOnlyToQuit) {
    fetched("data/VersionDoc", "[1.0.0.9]");
    game.reopen(1);
    LuaExecError = true;
    until("退出游戏");
    pass(3);
    EXPECT_EQ(std::ranges::count(driver.texts(), "退出游戏"), 1);
    EXPECT_FALSE(sees("开始游戏"));
    tap("退出游戏");
    EXPECT_TRUE(exitWanted);
    restart();
    EXPECT_EQ(GetClientVersion().text, "1.0.0.1");
}

TEST_F(StartTest, AnUpdateAddsToTheInstalledTables) {
    fetched("data/GoodsRepository.festival.dat", "ID\tName\n540099\t月饼\n");
    fetched("data/FlagRepository.dat", "Level\tUpperLimit\n1\t7\n");
    auto tables = std::make_unique<StaticTables>();
    for (TableBase* table : tables->all()) table->load();
    EXPECT_EQ(tables->Goods[540099]->Name, "月饼");
    EXPECT_TRUE(tables->Goods[520002] && tables->Card[50200024]);
    EXPECT_EQ(tables->Flag.ids(), std::vector<int64_t>{1}) << "a file of the same name takes the installed one's place";
}

TEST_F(StartTest, TheStoredConfigurationIsDroppedByANewVersion) {
    const Value always{{"startTime", {{"year", 2000}}}, {"endTime", {{"year", 2100}}}};
    AdvertisementGameListCallback({{{"pic", "a.png"}, {"pro", 100}}});
    ActivityListCallback({7}, {{"7", {{"checkVersionStr", ">=1"}, {"title", "春节"}, {"readyTime", always}}}});
    remoteConfig = {};
    limitActivities = {};
    restart();
    EXPECT_EQ(remoteConfig.AdvertisementGameList.size(), 1u);
    EXPECT_EQ(limitActivities.showVersionOpenTitle, "春节");

    fetched("data/VersionDoc", "[1.6.2.3]");
    restart();
    EXPECT_EQ(SERVER_VERSION, 106002003);
    EXPECT_TRUE(remoteConfig.AdvertisementGameList.is_null());
    EXPECT_FALSE(limitActivities.showVersionOpen);
}

TEST_F(StartTest, TheVersionCheckSetsTheSwitches) {
    publishVersionCheck(*game.server, {{"SwtichControl", 5}, {"warn", 3}});
    login_EnterGame();
    until("开始游戏");
    EXPECT_TRUE(std::exchange(remoteConfig, {}).VersionNotMatchStopNetwork);
    applyStoredConfig();
    EXPECT_TRUE(IsSwitchControlOpenByServer(4));
    EXPECT_FALSE(IsSwitchControlOpenByServer(2));
}

TEST_F(StartTest, OnlyTheOldProgramVersionIsAskedToUpdate) {
    for (auto [version, old] : {std::pair("[6.1.1.1]", true), {"x [6.1.1.2] [6.1.1.1]", false}}) {
        fetched("data/Version", version);
        loadPatch();
        EXPECT_EQ(PatchNeedVersionTip, old);
        EXPECT_TRUE(PatchVersionTipLogin);
        EXPECT_EQ(PatchIsSendPacketBackground(), !old);
    }
    fetched("data/Version", "[6.1.1.1");
    EXPECT_THROW(loadPatch(), std::runtime_error);
    EXPECT_EQ(PatchCurrExeVersion, "6.1.1.2");
    DeleteDownLoadResource();
    loadPatch();
}

}  // namespace
