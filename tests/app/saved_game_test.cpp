// Checks that players get back into their own game, or read why not, whatever has happened to the data folder.
#include <gtest/gtest.h>
#include <sqlite3.h>

#include <filesystem>

#include "app/driver.h"
#include "app/game.h"
#include "engine/files.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "home/hangup_mgr.h"
#include "home/main_scene.h"
#include "host/desktop.h"
#include "host/device.h"
#include "items/equipment/item_record.h"
#include "profile/basic_info.h"
#include "profile/cooldown_record.h"
#include "profile/player_base.h"
#include "quests/achievement_steps.h"
#include "quests/task_ids.h"
#include "quests/task_record.h"
#include "tests/server/server_test.h"

namespace {
namespace fs = std::filesystem;

struct SavedGame : testing::Test {
    // Begins with the world of `first_world.sql`. No later build may change that file: it stands for the saves that
    // players have.
    SavedGame() {
        fs::create_directories(saved);
        writeWorld("first_world.sql");
        writeFile(saved / "device", DEVICE);
    }
    ~SavedGame() override {
        close();
        fs::remove_all(root);
    }

    void writeWorld(const std::string& file) const {
        fs::remove(saved / "world.db");
        sqlite3* database = nullptr;
        sqlite3_open((saved / "world.db").c_str(), &database);
        const std::string sql = readFile(assetPath("../tests/app/" + file)).value();
        EXPECT_EQ(sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(database);
    }

    void start(const fs::path& folder) {
        close();
        game.emplace(GameOptions{.data = folder, .time = 1715745600 + 600});
        driver.emplace(*game);
        driver->pass(0.1);
    }
    void close() {
        if (game) EXPECT_EQ(game->takeErrors(), std::vector<std::string>());
        driver.reset();
        game.reset();
    }
    void expectHisOwnGame() {
        ASSERT_TRUE(driver->until("开始游戏") && driver->tap("开始游戏")) << driver->trouble;
        for (int turn = 0; turn < 100 && !SMGui01_Table->gameLayer; ++turn) driver->pass(0.1);
        ASSERT_TRUE(SMGui01_Table->gameLayer);
        EXPECT_EQ(GetPlayerBase().GetPlayerName(), "常山赵子龙");
        EXPECT_EQ(GetBasicInfo().unit.Gold, 77777);
    }
    // Copies the saved game, so that each case has a folder of its own. The game reads the data about a device only
    // once for each folder.
    fs::path copyOfSaved() {
        const fs::path copy = root / newUuid();
        fs::copy(saved, copy, fs::copy_options::recursive);
        return copy;
    }

    // The id of the device on which the saved game's guest account was created.
    static constexpr const char* DEVICE = "5d1c0e52-7a3b-4c8e-9f10-2b6a4d7e8c90";
    const fs::path root = fs::path(testing::TempDir()) / newUuid(), saved = root / "saved";
    std::optional<Game> game;
    std::optional<Driver> driver;
};

TEST_F(SavedGame, TheFirstSaveOpensWithAllItsProgress) {
    start(saved);
    expectHisOwnGame();
    const BasicRecord& basic = GetBasicInfo().unit;
    EXPECT_EQ(basic.HistoryMaxMap, 100120);
    EXPECT_EQ(basic.Cup, 4321);
    EXPECT_EQ(basic.ReviveCount, 2);
    EXPECT_EQ(GetCardMgr().getUnit(1001)->Level, 21);
    EXPECT_EQ(GetCardMgr().getUnit(1002)->Level, 4);
    EXPECT_EQ(GetHangupdMgr().getUnit(100001)->level, 12);
    EXPECT_EQ(game->server->value(20000001, "mPackageMgr", "Count", 520002), 33);
    EXPECT_EQ(game->server->player(20000001)->items.all().size(), 1u);
    EXPECT_EQ(game->server->player(20000001)->tasks.read(GuideTaskID(0))->Have, 1) << "the guide is long over";
}

// Achievements that an older build has paid aren't paid again, and their next targets are within reach.
TEST_F(SavedGame, AchievementsOfAnOlderBuildAreNotPaidAgain) {
    writeWorld("month_old_world.sql");
    const std::pair<int64_t, int64_t> NEXT_TARGETS[] = {{200201, 22}, {200301, 105}, {200401, 170}, {200701, 21},
                                                        {201301, 88}, {201401, 73},  {201601, 140}, {201701, 1055}};
    // The first purchases that the player has made: a month card, and 60, 1280 and 1980 diamonds. The diamonds for 648
    // yuan aren't sold any more.
    const std::vector<int64_t> BOUGHT{1, 3, 6, 8};
    auto next = [](ServerPlayer& player, int64_t chain) {
        return achieveStep(chain, player.tasks.read(chain)->Count).target;
    };
    auto bought = [](ServerPlayer& player) {
        std::vector<int64_t> rows;
        for (int64_t row = 1; row <= 10; ++row)
            if (auto event = player.events.read(COOL_FIRST_BUY + row); event && event->value()) rows.push_back(row);
        return rows;
    };
    {
        Server server({.world = saved / "world.db"});
        ServerPlayer& player = *server.player(20000001);
        for (auto& [chain, target] : NEXT_TARGETS) EXPECT_EQ(next(player, chain), target) << chain;
        EXPECT_EQ(bought(player), BOUGHT);
        player.tasks[200301].Count = 14;
        server.keep();
    }
    Server again({.world = saved / "world.db"});
    EXPECT_EQ(next(*again.player(20000001), 200301), 705) << "only once: today's counts stay as they are";
    EXPECT_EQ(bought(*again.player(20000001)), BOUGHT);
}

// An older save can be played although the disk is full. Once there is room again, it is written as a whole.
TEST_F(SavedGame, AnOlderSaveCanBePlayedOnAFullDisk) {
    writeWorld("month_old_world.sql");
    auto level = [](Server& server) {
        const ServerPlayer& player = *server.player(20000001);
        return std::pair(achieveStep(200301, player.tasks.read(200301)->Count).target,
                         player.events.read(COOL_FIRST_BUY + 8)->value());
    };
    const std::pair<int64_t, int64_t> TODAYS{105, 1};
    {
        Server server({.world = saved / "world.db"});
        {
            const FullDisk full;
            server.logInFor(*server.player(20000001));
            EXPECT_EQ(level(server), TODAYS);
        }
        server.player(20000001)->basic->Money += 1;
        server.keep();
    }
    Server again({.world = saved / "world.db"});
    EXPECT_EQ(level(again), TODAYS);
}

TEST_F(SavedGame, RowsAndTimersOfOtherBuildsAreIgnored) {
    {
        Server other({.world = saved / "world.db"});
        ServerPlayer& player = *other.player(20000001);
        player.hangups.add({.hangupID = 199999, .level = 3, .autoHangup = 1});
        player.cards.add({.UUID = 1900, .DataID = 50200998, .Level = 1, .isWork = 1});
        player.items.add({.UUID = 100000900, .DataID = 9});
        player.addGoods(599999, 1);
        other.later(player, -INT32_MAX, "ofAnotherBuild");
        other.keep();
    }
    start(saved);
    expectHisOwnGame();
    EXPECT_FALSE(GetHangupdMgr().getUnit(199999));
}

TEST_F(SavedGame, TheSaveSurvivesTheLossOfAnyOneFile) {
    start(saved);
    expectHisOwnGame();
    close();
    std::set<std::string> tried;
    for (auto& entry : fs::recursive_directory_iterator(saved)) {
        if (!entry.is_regular_file()) continue;
        const std::string name = fs::relative(entry.path(), saved);
        tried.insert(name);
        for (double left : {0., .5, -1.}) {
            SCOPED_TRACE(name + " " + std::to_string(left));
            const fs::path folder = copyOfSaved();
            if (left < 0) fs::remove(folder / name);
            else fs::resize_file(folder / name, uintmax_t(double(entry.file_size()) * left));
            start(folder);
            EXPECT_EQ(driver->sees("已从上次的备份恢复"), name == "world.db");
            EXPECT_EQ(driver->sees("身份文件device已损坏或丢失"), name == "device");
            if (name == "world.db" || name == "device") driver->tap("知道了");
            expectHisOwnGame();
        }
    }
    for (const char* name : {"world.db", "world.db.copy", "device", "localdata/UUID2FILE"})
        EXPECT_TRUE(tried.contains(name)) << name;
}

TEST_F(SavedGame, TheDeviceIdSurvivesAnEditorAndTheLossOfItsFile) {
    const std::string id = newUuid();
    writeFile(saved / "device", id + "\r\n");
    start(saved);
    EXPECT_EQ(device().id, id);
    driver->until("开始游戏");
    close();
    const fs::path folder = copyOfSaved();
    fs::remove(folder / "device");
    start(folder);
    EXPECT_EQ(device().id, id) << "before that of the world's only guest";
}

TEST_F(SavedGame, AWrongDeviceIdIsRepairedFromTheSave) {
    start(saved);
    expectHisOwnGame();
    close();
    std::string oneWrongDigit = DEVICE;
    oneWrongDigit[9] = 'b';
    for (const std::string& id : {std::string(36, 'z'), oneWrongDigit, newUuid()}) {
        SCOPED_TRACE(id);
        const fs::path folder = copyOfSaved();
        writeFile(folder / "device", id);
        fs::resize_file(folder / "world.db", 5000);
        start(folder);
        EXPECT_EQ(readFile(folder / "device.damaged"), id);
        driver->tap("知道了"), driver->tap("知道了");  // closes the notices about the world and the device
        expectHisOwnGame();
    }
}

TEST_F(SavedGame, AWrongDeviceIdIsRepairedWithoutAPlayerInTheWorld) {
    const fs::path folder = root / "friend";
    start(folder);
    driver->until("开始游戏");
    std::string id = device().id;
    close();
    const fs::path copy = root / "copy";
    fs::copy(folder, copy, fs::copy_options::recursive);
    std::string wrong = id;
    wrong[0] = id[0] == 'a' ? 'b' : 'a';
    writeFile(copy / "device", wrong);
    start(copy);
    EXPECT_EQ(device().id, id);
}

TEST_F(SavedGame, TheGameSaysWhyItCannotStart) {
    {
        Server first({.world = saved / "world.db"});
        start(saved);
        EXPECT_TRUE(driver->sees("游戏已在另一个窗口中运行"));
        EXPECT_TRUE(driver->tap("退出"));
        EXPECT_TRUE(exitWanted);
    }
    start(saved / "world.db" / "below a file");
    EXPECT_TRUE(driver->sees("存档目录无法写入"));
    for (const char* file : {"world.db", "world.db.copy"}) fs::resize_file(saved / file, 5000);
    start(saved);
    EXPECT_TRUE(driver->sees("存档已损坏，也没有可用的备份"));
    fs::remove(saved / "world.db.copy");
    fs::resize_file(saved / "world.db", 0);
    start(saved);
    EXPECT_TRUE(driver->sees("只能重新开始"));
}

}  // namespace
