// Tests updates that appear while the game runs, and failed updates and logins.
#include "engine/files.h"
#include "host/desktop.h"
#include "login/launcher.h"
#include "login/live_update.h"
#include "login/login_errors.h"
#include "login/new_app.h"
#include "login/version_check.h"
#include "runtime/client_version.h"
#include "runtime/repository.h"
#include "server/gatekeeper.h"
#include "server/server.h"
#include "server/version_check.h"
#include "tests/game_test.h"

namespace {
struct UpdateTest : GameTest {
    ~UpdateTest() override { updatedAssets.clear(); }

    static constexpr const char* TABLE = "data/GoodsRepository.festival.dat";
    static constexpr const char* TABLE_ADDRESS = "/updates/v101000000/data/GoodsRepository.festival.dat";
    void publish(int state) {
        publishUpdate(*game.server, {"1.1.0.0", {{TABLE, "ID\tName\n540099\t月饼\n"}}, state, "中秋将至"});
    }
    void damage() { game.server->web.publish(TABLE_ADDRESS, "ID\tName\n540099\t粽子\n"); }
    // Reads the static tables again, as the next start does.
    static bool tablesAreNew() {
        auto tables = std::make_unique<StaticTables>();
        tables->Goods.load();
        return bool(tables->Goods[540099]);
    }
    void restart() {
        game.reopen(1);
        until("开始游戏");
    }
    void comeBack() {
        restart();
        tap("开始游戏");
        until("等级");
    }
};

TEST(AnotherServersUpdate, MustBeSignedAndIsUsedOnlyThere) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    {
        Server elsewhere;
        ASSERT_TRUE(elsewhere.start());
        auto versionAt = [&](const std::string& server) {
            Game game({.data = folder.string(), .server = server, .time = 1715745600});
            Driver driver(game);
            driver.pass(8);
            return GetClientVersion().text;
        };
        auto publish = [&] {
            publishUpdate(elsewhere, {"1.1.0.0", {{UpdateTest::TABLE, "ID\tName\n540099\t月饼\n"}}});
            publishVersionCheck(
                elsewhere,
                {{"newVersion", "1.1.0.0"}, {"versionWarn", 1}, {"downloadURL", elsewhere.web.url() + "/updates/"}});
        };
        const std::string own = versionAt(""), url = elsewhere.web.url();
        publish();
        elsewhere.web.publish("/updates/v101000000/files.json.signature", keysOf(elsewhere).sign("another list"));
        EXPECT_EQ(versionAt(url), own);
        publish();
        EXPECT_EQ(versionAt(url), "1.1.0.0");
        EXPECT_EQ(versionAt(""), own);
        EXPECT_EQ(versionAt(url), "1.1.0.0") << "the update is still stored";
    }
    updatedAssets.clear();
    std::filesystem::remove_all(folder);
}

TEST_F(UpdateTest, AnOfferedUpdateIsUsedAfterTheRestartAndRewardedOnce) {
    enterGame();
    give("mBasicInfo", "Version", 100);
    publish(UPDATE_OFFERED);
    damage();
    pass(61);
    open("Login08_init");
    EXPECT_TRUE(sees("中秋将至") && sees("本次更新包约0.01M")) << screen();
    tap("立即更新");
    until("更新失败");
    publish(UPDATE_OFFERED);
    tap("立即更新");
    until("重启游戏");
    EXPECT_FALSE(tablesAreNew()) << "an update must not change the tables of a running game";
    tap("重启游戏");
    EXPECT_TRUE(exitWanted);

    comeBack();
    EXPECT_TRUE(tablesAreNew());
    for (int time : {1, 2}) {
        open("Login08_init", 1);
        tap("Update01_04");
        pass(3);
        EXPECT_FALSE(sees("版本更新")) << time;
        EXPECT_EQ(game.server->player(game.server->lastPlayer())->goodsCount(110000009), 1) << time;
    }
}

TEST_F(UpdateTest, AForcedUpdateCountsDownOnTheLoginSceneAndIsSilentInTheGame) {
    publish(UPDATE_FORCED);
    until("正在更新游戏资源 100%", 62);
    for (const char* left : {"[3]", "[2]", "[1]"}) {
        until(std::string("重启游戏中 ") + left, 1.1);
        EXPECT_FALSE(exitWanted);
    }
    pass(1.1);
    EXPECT_TRUE(exitWanted);
    restart();
    EXPECT_EQ(GetClientVersion().text, "1.1.0.0");

    enterGame();
    publishUpdate(*game.server, {.version = "1.2.0.0", .state = UPDATE_FORCED});
    pass(70);
    EXPECT_FALSE(exitWanted || sees("更新"));
    restart();
    EXPECT_EQ(GetClientVersion().text, "1.2.0.0");
}

TEST_F(UpdateTest, AFailedDownloadIsRepeatedAndLeavesTheGameUnchanged) {
    publish(UPDATE_OFFERED);
    damage();
    login_EnterGame();
    until("更新大小");
    tap("更新");
    pass(5);
    EXPECT_FALSE(sees("更新失败")) << "the download is repeated twice before the player is asked";
    until("更新失败", 2);
    tap("确定");
    until("更新失败", 7);
    tap("取消");
    pass(0.5);
    EXPECT_TRUE(exitWanted);
    restart();
    EXPECT_EQ(GetClientVersion().text, "1.0.0.1");
    EXPECT_FALSE(tablesAreNew());
}

TEST_F(UpdateTest, TheNewAppsPopupListsTheVersionsSinceThisOne) {
    const std::string sections = "<end>完</end><head>首</head><1>一</1><2>二</2><4>四</4><3>三";
    EXPECT_EQ(releaseNotes(sections, 1, 4), "首四二完");
    EXPECT_EQ(releaseNotes(sections, 4, 4), "首完");
    publishUpdate(*game.server, {.version = "2.0.0.0", .state = UPDATE_NEW_APP, .releaseNotes = sections});
    pass(61);
    open("popUpLoadNewView");
    EXPECT_TRUE(sees("首二完") && sees("最新版本：2.2.0.0")) << screen();
    EXPECT_FALSE(sees("暂不更新"));
    tap("前往更新");
    EXPECT_FALSE(sees("发现新版本"));
}

TEST_F(UpdateTest, AFailedLoginSaysWhy) {
    EXPECT_EQ(loginErrorText(55), "服务器未开放");
    EXPECT_EQ(loginErrorText(200), "账号UID不匹配");
    EXPECT_EQ(loginErrorText(56), "错误代码:56");
    game.server->stop();
    tap("开始游戏");
    until("无法连接服务器");
}
}  // namespace
