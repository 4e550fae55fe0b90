// Tests the client's database: stored values, damaged files, and files that another program uses.
#include "net/local_db.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "host/data_folder.h"
#include "host/device.h"
#include "host/log.h"
#include "host/message.h"
#include "host/settings.h"
#include "net/player.h"
#include "runtime/shown_id.h"

class LocalDbTest : public testing::Test {
protected:
    LocalDbTest() {
        setDataFolder((std::filesystem::path(testing::TempDir()) / newUuid()).string());
        path = dataPath("test.data");
        logSink = [this](const std::string& line) { log += line + "\n"; };
    }
    ~LocalDbTest() override {
        logSink = nullptr;
        std::filesystem::remove_all(dataFolder());
    }
    std::string path, log;
    const std::string table = "CREATE TABLE IF NOT EXISTS T (ID INTEGER primary key, data BLOB);";
    const std::string save = "INSERT OR REPLACE INTO T(ID, data) VALUES(1, ?);",
                      load = "SELECT data FROM T WHERE ID = 1;";
};

TEST_F(LocalDbTest, StoresValuesEncrypted) {
    const Value value = {{"text", "卧龙"}, {"list", {1, 2.5, true, Value::object()}}};
    SQLITE database(path);
    ASSERT_EQ(database.Connect(), 0);
    database.Exec(table);
    Value read = 1;
    EXPECT_EQ(database.GetLuaObj(load, read), 0);
    EXPECT_EQ(read, nullptr);
    EXPECT_EQ(database.SaveLuaObj(save, value), 0);
    EXPECT_EQ(database.GetLuaObj(load, read), 0);
    EXPECT_EQ(read, value);
    EXPECT_EQ(autoPackEncry(value).find("卧龙"), std::string::npos);

    settings().set("LocalDataKey", "another key");
    EXPECT_EQ(database.GetLuaObj(load, read), -1);
    EXPECT_EQ(read, value) << "a failed query must not change the caller's value";
    EXPECT_EQ(database.SaveLuaObj(save, nullptr), -1);
}

TEST_F(LocalDbTest, AFriendsServerCanOnlyFillItsOwnFileAndOnlyForARun) {
    const auto open = [&](const std::string& server) {
        showIdTo(server);
        return LocalDB().Exec(table);
    };
    const auto reads = [&](const Value& expected) {
        Value read;
        return LocalDB().GetLuaObj(load, read) == 0 && read == expected;
    };
    open("");
    LocalDB().SaveLuaObj(save, "own");
    open("a friend's server");
    EXPECT_TRUE(reads(nullptr));
    LocalDB().SaveLuaObj(save, "elsewhere");
    int saved = 0;
    for (; saved < 100; ++saved)
        if (LocalDB().SaveLuaObj("INSERT INTO T(data) VALUES(?);", std::string(100000, 'x')) != 0) break;
    EXPECT_GT(saved, 20);
    EXPECT_LT(std::filesystem::file_size(localDBFile()), 4u << 20);
    EXPECT_TRUE(reads("elsewhere")) << "what is in a full file can be read";
    open("another friend's server");
    EXPECT_TRUE(std::filesystem::exists(localDBFile())) << "a full file doesn't keep the next one in memory";

    open("");
    EXPECT_TRUE(reads("own"));
    EXPECT_EQ(open("a friend's server"), 0);
    EXPECT_EQ(LocalDB().SaveLuaObj(save, std::string(100000, 'x')), 0) << "a full file starts anew";
    showIdTo("");
}

TEST_F(LocalDbTest, ADamagedFileIsKeptAndReplaced) {
    std::ofstream(path) << std::string(5000, 'x');
    SQLITE database(path);
    EXPECT_EQ(database.Connect(), 0);
    EXPECT_EQ(database.Exec(table), 0);
    EXPECT_EQ(std::filesystem::file_size(path + ".damaged"), 5000u);
    EXPECT_NE(log.find("damaged"), std::string::npos);
}

TEST_F(LocalDbTest, AFileInUseIsLeftAlone) {
    SQLITE first(path), second(path);
    first.Connect();
    first.Exec(table);
    first.Exec("BEGIN EXCLUSIVE;");
    EXPECT_EQ(second.Connect(), 0);
    EXPECT_EQ(second.Exec(table), 0);
    EXPECT_EQ(second.SaveLuaObj(save, 5), 0);
    EXPECT_EQ(first.Exec("COMMIT;"), 0);
    Value read = 1;
    EXPECT_EQ(first.GetLuaObj(load, read), 0);
    EXPECT_EQ(read, nullptr);
    EXPECT_NE(log.find("in memory"), std::string::npos);
}

TEST_F(LocalDbTest, AnOlderFileIsDeletedOnlyAfterItsContentWasStored) {
    const Value logins{{"lastLoginInfo", {{"loginType", 1}, {"agentUUID", "a"}}},
                       {"allLoginInfo", {{"1", {{"a", {{"playerID", 77}}}}}}}};
    const std::string folder = dataFolder();
    for (auto [content, player] : {std::pair<std::string, int>{packMessage(logins), 77}, {"\xc1", 0}, {"", 0}}) {
        setDataFolder(folder + "/" + newUuid());
        const std::string older = dataPath("localdata/dataConfig.conf");
        std::ofstream(older) << content;
        EXPECT_EQ(GetLastLoginConfigPlayerID(), player);
        EXPECT_EQ(std::filesystem::exists(older), player == 0);
    }
    setDataFolder(folder);
}

TEST_F(LocalDbTest, RemembersTheLastLogin) {
    NewPlayer();
    EXPECT_EQ(GetLastLoginConfigPlayerID(), 0);
    g_client.SetLoginType(LOGIN_TYPE_WECHAT);
    g_client.SetAgentUID("o'wx \"1\"");
    SetLastLoginConfigPlayerID(123);
    NewPlayer();
    EXPECT_EQ(GetLastLoginConfigPlayerID(), 123);
}
