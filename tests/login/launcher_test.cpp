// Tests the launcher with different answers of the version check, and the login scene.
#include "login/launcher.h"
#include "engine/director.h"
#include "engine/files.h"
#include "host/data_folder.h"
#include "host/digest.h"
#include "host/settings.h"
#include "login/first_login.h"
#include "login/login_scene.h"
#include "login/update_tip.h"
#include "login/version_check.h"
#include "login/wire_form.h"
#include "net/channels.h"
#include "runtime/client_version.h"
#include "runtime/declared.h"
#include "runtime/user_default.h"
#include "server/server.h"
#include "server/version_check.h"
#include "tests/game_test.h"

class LauncherTest : public GameTest {
protected:
    // Restarts the launcher. `changes` are the changed fields of the version check's answer.
    void startWith(const Value& changes) {
        publishVersionCheck(*game.server, changes);
        login_EnterGame();
        pass(3.5);
    }
    // Simulates another device until the test ends.
    void playDevice(const std::function<void(Device&)>& change) {
        Device other = device();
        change(other);
        setDevice(other);
    }
    void playBuild(int channel) {
        playDevice([=](Device& other) { other.package = packageOf(channel); });
    }
    ~LauncherTest() override { setDevice(own); }
    const Device own = device();

    bool inMainScene() {
        return until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); });
    }
    static std::string page(const std::string& words) {
        return Value::array({{{"h", 0}, {"1", Value::array({words, {255, 0, 0}})}}}).dump();
    }
    static Value servers(int count) {
        Value list = Value::array();
        for (int n = 1; n <= count; ++n)
            list.push_back({{"isNew", false},
                            {"status", n % 3 + 1},
                            {"uuid", 100 + n},
                            {"1", ""},
                            {"2", "城" + std::to_string(n)},
                            {"3", "127.0.0.1"},
                            {"4", "1"},
                            {"5", n}});
        return list.dump();
    }
};

TEST_F(LauncherTest, MaintenanceAndNewAppsStopTheStart) {
    startWith({{"audit", 3}, {"strMaintaining", "今晚十点开服"}, {"serverList", servers(5)}});
    EXPECT_TRUE(sees("今晚十点开服"));
    EXPECT_TRUE(loginTable.ServerInfor.empty());
    startWith({{"versionWarn", 5}, {"newVersion", "9.0.0.1"}});
    EXPECT_TRUE(sees("需要更新版本才能进入游戏")) << "a new app is more important than an update";
    EXPECT_FALSE(sees("更新大小"));
    startWith({{"versionWarn", 5}, {"newVersionMsg", "新版本来了"}});
    EXPECT_TRUE(sees("新版本来了"));
    game.server->web.withdraw(VERSION_CHECK_PATH);
    login_EnterGame();
    pass(3.5);
    EXPECT_TRUE(sees("未能连接到版本服务器"));
    startWith({{"newVersion", "1.0.0.1"}, {"serverList", "[{\"uuid\":"}});
    until("暂无可用的服务器");
    versionService = "http://192.0.2.1";
    startWith({});
    EXPECT_TRUE(sees("未能连接到版本服务器")) << "an unencrypted answer could be changed on its way";
}

TEST_F(LauncherTest, IfVersionsDifferTheLauncherSaysWhichOneIsOlder) {
    const int64_t operations = ownWireForm()["operations"], keys = ownWireForm()["keys"];
    const std::pair<Value, const char*> servers[] = {
        {{{"operations", operations + 1}}, "主公的游戏版本较旧"},
        {{{"keys", keys + 1}}, "主公的游戏版本较旧"},
        {{{"operations", operations - 1}, {"keys", keys - 1}}, "服务器的版本较旧"},
        {nullptr, "服务器的版本较旧"},
        {{{"operations", operations - 1}, {"keys", keys + 1}}, "请双方都更新"},
        {{{"digest", "other names"}}, "请双方都更新"},
    };
    for (auto& [form, words] : servers) {
        startWith({{"wireForm", form}});
        EXPECT_TRUE(sees(words)) << form << screen();
    }
    startWith({});
    enterGame();
    publishVersionCheck(*game.server, {{"wireForm", servers[0].first}});
    EXPECT_TRUE(until([&] { return sees("主公的游戏版本较旧"); }, 70))
        << "the server was replaced by another version during the game";
}

// A game may log in to a server if the tables of both hold the same values, even if the files were written differently.
// It may also log in with other tables if there is an update.
TEST_F(LauncherTest, OnlyTablesWithOtherValuesKeepAGameFromAServer) {
    const std::string own = digestOfTables(), prices = *readFile(assetPath("data/rewards/prices.txt"));
    Value otherTables = ownWireForm();
    otherTables["tables"] = "other prices";
    EXPECT_NE(misfitWith({{"wireForm", otherTables}}), "");
    EXPECT_EQ(misfitWith({{"wireForm", otherTables}, {"newVersion", "9.0.0.1"}}), "");

    updatedAssets = dataPath("copy");
    auto write = [](const std::string& file, const std::string& content) {
        ASSERT_TRUE(writeFile(updatedAssets + "/data/" + file, content));
    };
    std::string copy;
    for (const char letter : prices) copy += letter == '\n' ? std::string(" \r\n") : std::string(1, letter);
    write("rewards/prices.txt", copy + "\n");
    for (const char* leftover :
         {"rewards/prices.txt~", "rewards/.prices.txt", "CardRepository (copy).dat", "texts/rules.txt"})
        write(leftover, "other");
    EXPECT_EQ(digestOfTables(), own);
    write("rewards/prices.txt", prices + "NewPrice = 1\n");
    EXPECT_NE(digestOfTables(), own);
    updatedAssets.clear();
}

TEST_F(LauncherTest, WithoutANetworkItWaitsAndOffersHelp) {
    playDevice([](Device& other) { other.ios = true, other.network = "NONE"; });
    startWith({});
    EXPECT_TRUE(sees("解决方法"));
    EXPECT_FALSE(sees("网络帮助"));
    tap("重新连接");
    EXPECT_TRUE(sees("检测网络中..."));
    until("网络帮助", 3.2);
    tap("知道了");
    setDevice(own);
    tap("重新连接");
    until("开始游戏");
}

TEST_F(LauncherTest, AnUpdateIsFetchedCheckedAndUsed) {
    const std::string address = "/files/v200000001/", notes = "[2.0.0.1]";
    game.server->web.publish(
        address + "files.json",
        Value::array({{{"path", "data/VersionDoc"}, {"size", notes.size()}, {"md5", GetMD5(notes)}}}).dump());
    game.server->web.publish(address + "data/VersionDoc", notes);
    startWith({{"newVersion", "2.0.0.1"}, {"downloadURL", game.server->web.url() + "/files/"}});
    EXPECT_TRUE(sees("0.00KB/0.01KB"));
    tap("更新");
    until("版本号：2.0.0.1");
    updatedAssets.clear();
}

TEST_F(LauncherTest, ServersAreListedInPagesOfTenAndTheLastChosenComesFirst) {
    startWith({{"serverList", servers(23)}, {"recommendServerList", servers(2)}});
    until("23区 城23");  // the launcher proposes the newest server, because the player hasn't chosen one
    tap("选服");
    pass(0.5);
    EXPECT_TRUE(sees("第21-30区"));
    EXPECT_TRUE(sees("2区 城2"));
    tap("第21-30区");
    EXPECT_TRUE(sees("21区 城21"));
    EXPECT_FALSE(sees("城20"));
    tap("21区 城21");
    EXPECT_TRUE(sees("21区 城21"));
    EXPECT_EQ(GetCurrServerInfo().uuid, 121);
    for (int64_t uuid : {3, 21}) {
        tap("选服");
        pass(0.5);
        tap(uuid == 3 ? "第1-10区" : "第21-30区");
        tap(std::to_string(uuid) + "区 城" + std::to_string(uuid));
    }
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("loginServerNum"), 2);
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("serverID1"), 121);
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("serverID2"), 103);
    startWith({{"serverList", servers(3)}});
    until("1区 城1");
    EXPECT_EQ(GetCurrServerInfo().uuid, 101) << "the first server replaces a chosen one that is no longer listed";
}

TEST_F(LauncherTest, TheSamePlayerComesBackAfterARestart) {
    enterGame();
    const std::string name = GetPlayerBase().GetPlayerName();
    game.reopen(60);
    until("开始游戏");
    EXPECT_TRUE(sees("ID:"));
    tap("开始游戏");
    EXPECT_TRUE(until([] { return bool(SMGui01_Table->gameLayer); })) << screen();
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), name);
}

TEST_F(LauncherTest, OtherChannelsOfferGuestsAndChatAccounts) {
    playBuild(CHANNEL_PACKAGE_TAPTAP);
    settings().set("ChatAccount", {{"id", newUuid()}, {"nickname", "子龙"}});
    startWith({});
    until("游客登录");
    EXPECT_FALSE(sees("开始游戏"));
    tap("微信登录");
    until("开始游戏");
    until("开服公告");
    tap("close");
    tap("切换");
    until("游客登录");
    tap("游客登录");
    tap("确定");
    until("开服公告");
    tap("close");
    EXPECT_TRUE(sees("开始游戏"));
}

TEST_F(LauncherTest, TheReviewBuildLogsInWithAccounts) {
    playBuild(CHANNEL_ANDROID_AUDIT);
    startWith({});
    until("帐号登录");
    auto fill = [&](int field, const std::string& text) {
        tap("field" + std::to_string(field));
        driver.type(text);
    };
    tap("注册");
    fill(3, "liubei"), fill(4, "peach"), fill(5, "pear");
    tap("Login0103_08");
    EXPECT_TRUE(sees("请输入一样的密码"));
    fill(5, "peach");
    tap("Login0103_08");
    until("帐号登录");
    tap("注册");
    pass(1.5);
    tap("Login0103_08");
    until("帐号已经存在");
    tap("返回");
    fill(2, "plum");
    pass(1.5);
    tap("Login0103_06");
    until("账号信息或密码输入有误");
    fill(2, "peach");
    tap("Login0103_06");
    until("进入游戏");
    tap("进入游戏");
    EXPECT_TRUE(until([] { return SMGui01_Table->gameLayer && SMGui01_Table->gameLayer->onScreen(); })) << screen();
    backToLoginScene();
    until("帐号登录");
    EXPECT_TRUE(sees("liubei")) << "the account that has entered the game is remembered";

    tap("游客登录");
    tap("开始游戏");
    until("进入游戏");
    backToLoginScene();
    until("帐号登录");
    EXPECT_TRUE(sees("liubei")) << "a guest's login doesn't replace the remembered account";
}

TEST_F(LauncherTest, EachVersionOfAnUpdateTipIsShownALimitedNumberOfTimes) {
    auto shows = [&](int64_t version) {
        Init_G_NeedInitTable();  // resets the game's state, as a logout does
        VersionCheckCallback({{"type", 1},
                              {"warn", 3},
                              {"announcement", "新英雄来了"},
                              {"versionCount", version},
                              {"showCount", 2},
                              {"picture", "../../settings.json"},
                              {"urlPath", "http://127.0.0.1:1/"}});
        pass(0.4);
        const bool shown = sees("新英雄来了");
        if (shown) tap("知道了");
        return shown;
    };
    EXPECT_EQ((std::vector{shows(7), shows(7), shows(7), shows(8), shows(6)}),
              (std::vector{true, true, false, true, true}));
    settings().flush();
    EXPECT_TRUE(readFile(dataPath("settings.json"))) << "a picture's name must not lead out of its folder";
}

TEST_F(LauncherTest, NoticesOfTheChosenServerComeOneAfterTheOther) {
    playBuild(CHANNEL_PACKAGE_TAPTAP);
    startWith({{"notice", page("今日开服")}});
    until("游客登录");
    loginTable.notices[1] = {readNotice(page("别的区")), "", {77}};
    loginTable.notices[2] = {readNotice(page("今晚双倍")), "", {77, G_ServerID}};
    tap("游客登录");
    tap("确定");
    until("今日开服");
    EXPECT_FALSE(sees("今晚双倍"));
    tap("close");
    EXPECT_TRUE(sees("游戏公告") && sees("今晚双倍")) << screen();
    tap("close");
    EXPECT_FALSE(sees("游戏公告"));
    for (const char* damaged : {"", "os.exit()", "[]", R"([{"h":-1}])", R"([{"h":0,"1":["x",[1,2]]}])"})
        EXPECT_FALSE(readNotice(damaged)) << damaged;
}

TEST_F(LauncherTest, EachModeHasANoticeOfItsOwnThatNamesThePlayersChatGroup) {
    for (const char* own : {"吕布", "七日救援"}) {
        until("开始游戏");
        settings().set("ChatGroup", "8642");
        tap("公告");
        EXPECT_TRUE(sees(own) && sees("8642")) << screen();
        game.reopenAs(true);
    }
}

struct ChatAccountTest : LauncherTest {
    // Starts as a new player with a portrait at this path of the web service.
    void start(const std::string& portrait) {
        game.server->web.publish("/head", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>)");
        settings().set("ChatAccount", {{"id", newUuid()},
                                       {"nickname", "子龙"},
                                       {"portrait", portrait.empty() ? "" : game.server->web.url() + portrait}});
        playBuild(CHANNEL_PACKAGE_TAPTAP);
        startWith({});
        until("微信登录");
        tap("微信登录");
        until("开服公告");
        tap("close");
        tap("选服");
        pass(0.5);
        tap("Login0202_01");
        tap("开始游戏");
    }
};

TEST_F(ChatAccountTest, ItsNicknameAndPortraitAreProposedOnce) {
    settings().set("PortraitHosts", {game.server->web.url()});
    start("/head");
    until("子龙", 2);
    selectHeadScene();
    tap("进入游戏");
    EXPECT_TRUE(inMainScene());
    EXPECT_EQ(GetPlayerBase().GetPlayerName(), "子龙");
    EXPECT_EQ(GetPlayerBase().GetFaceImage(), 1);
    selectHeadScene();
    pass(4);
    EXPECT_FALSE(sees("进入游戏"));
}

TEST_F(ChatAccountTest, AMissingPortraitDoesNotBlockTheLogin) {
    start("");
    until("初入江湖", 4);
    tap("进入游戏");
    EXPECT_TRUE(inMainScene());
}

TEST_F(LauncherTest, TypedIdentifiersLogInAsAnotherDevice) {
    enterGame();
    const int64_t first = g_client.GetPlayerId();
    backToLoginScene();
    until("开始游戏");
    open("Gui999");
    tap("XCMenu999_1");
    EXPECT_TRUE(sees("必须填写本地UUIID!"));
    open("Gui999");
    tap("debugBasicUUID");
    driver.type(newUuid());
    tap("XCMenu999_1");
    until("进入游戏");
    EXPECT_NE(g_client.GetPlayerId(), first);
}

TEST_F(LauncherTest, AnOutdatedAppCanStillEnterTheGame) {
    const bool before = std::exchange(PatchNeedVersionTip, true);
    tap("开始游戏");
    until("当前版本：2.1.0.0");
    EXPECT_FALSE(sees("前往更新"));
    tap("暂不更新");
    until("进入游戏");
    tap("进入游戏");
    EXPECT_TRUE(inMainScene());
    PatchNeedVersionTip = before;
}

TEST_F(LauncherTest, ReturningPlayersAreReportedOnceOnCertainDays) {
    enterGame();
    auto reportsAfter = [&](int hours, const std::string& event) {
        game.reopen(hours * 3600);
        until("开始游戏");
        tap("开始游戏");
        EXPECT_TRUE(inMainScene());
        return Split(readFile(dataPath("analytics.log")).value_or(""), event).size() - 1;
    };
    EXPECT_EQ(reportsAfter(19, "登录玩家"), 0u) << "an hour before midnight UTC";
    EXPECT_EQ(reportsAfter(2, "次日登录玩家"), 1u);
    EXPECT_EQ(reportsAfter(1, "登录玩家"), 1u);
    EXPECT_EQ(reportsAfter(72, "登录玩家"), 1u) << "the fifth day isn't reported";
}

TEST_F(LauncherTest, AnUpdateTipShowsItsDownloadedPicture) {
    game.server->web.publish("/tips/hero.png", "picture");
    const Value tip{{"type", 1},
                    {"warn", 2},
                    {"announcement", "新英雄来了"},
                    {"picture", "hero.png"},
                    {"urlPath", game.server->web.url() + "/tips/"}};
    startWith({{"tip", tip}});
    until("新英雄来了");
    EXPECT_EQ(readFile(dataPath("WeChatHead/hero.png")), "picture");
    EXPECT_TRUE(director().scene()->child("picture")->visible);
    tap("以后再说");
    EXPECT_FALSE(sees("新英雄来了"));
}

TEST_F(LauncherTest, AServerCantMakeTheGameAskOtherProgramsOrDevices) {
    const std::string own = game.server->web.url();
    const int port = std::stoi(own.substr(own.rfind(':') + 1));
    for (auto [address, number] : {std::pair{"127.0.0.1", 0}, {"127.0.0.2", port}}) {
        WebService other;
        ASSERT_TRUE(other.start(address, number));
        other.publish("/hero.png", "picture");
        const Value tip{
            {"warn", 2}, {"announcement", "新英雄来了"}, {"picture", "hero.png"}, {"urlPath", other.url() + "/"}};
        Init_G_NeedInitTable();  // otherwise only the first tip counts
        startWith({{"tip", tip}, {"downloadURL", other.url() + "/updates/"}, {"newVersion", "9.0.0.1"}});
        until("新英雄来了");
        EXPECT_FALSE(readFile(dataPath("WeChatHead/hero.png"))) << address;
        if (number == 0) EXPECT_EQ(UpDateUrl, "");
    }
    // After an address without a path, the digits of a picture's name would join the port, and so name another one.
    WebService other;
    int picture = 1000;
    while (!other.start("127.0.0.1", (port * 10000 + picture) % 65536)) ++picture;
    other.publish("/", "page");
    Init_G_NeedInitTable();
    const std::string name = std::to_string(picture);
    startWith({{"tip", {{"warn", 2}, {"announcement", "新英雄来了"}, {"picture", name}, {"urlPath", own}}}});
    until("新英雄来了");
    EXPECT_FALSE(readFile(dataPath("WeChatHead/" + name)));
}
