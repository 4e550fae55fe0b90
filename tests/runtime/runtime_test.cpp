// Tests the code on which all features build: each player's settings, device ids, global state that every login resets,
// the log, suspended tasks and queues.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/device.h"
#include "host/log.h"
#include "host/settings.h"
#include "puzzle/rules/move_path.h"
#include "runtime/declared.h"
#include "runtime/device_id.h"
#include "runtime/local_data.h"
#include "runtime/queue.h"
#include "runtime/scene_id_stack.h"
#include "runtime/settings_files.h"
#include "runtime/shown_id.h"
#include "runtime/task.h"
#include "runtime/user_default.h"

namespace {

struct LocalTest : testing::Test {
    LocalTest() { setDataFolder(folder.string()); }
    ~LocalTest() override {
        std::filesystem::remove_all(folder);
        LuaUserDefault.resetPath();
        forgetUUIDChange();
    }
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
};

TEST_F(LocalTest, PlayersKeepTheirOwnSettingsAndShareTheSoundSwitches) {
    LuaUserDefault.setStringForKey("receipt", "device");
    LuaUserDefault.resetPath(42);
    EXPECT_EQ(LuaUserDefault.getStringForKey("receipt"), "");
    LuaUserDefault.setStringForKey("receipt", "player");
    LuaUserDefault.setBoolForKey("isMusicOn", false);
    EXPECT_EQ(settings().get("42_receipt"), "player");
    showIdTo("a friend's server");
    LuaUserDefault.resetPath(42);
    showIdTo("");
    EXPECT_EQ(LuaUserDefault.getStringForKey("receipt"), "") << "the same id on another server is another player";
    LuaUserDefault.resetPath(43);
    EXPECT_FALSE(GetIsMusicOn());
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("count", 5), 5);
    LuaUserDefault.resetPath();
    EXPECT_EQ(LuaUserDefault.getStringForKey("receipt"), "device");
}

TEST_F(LocalTest, AFriendsServerCanOnlyFillItsOwnSettings) {
    const auto join = [](const std::string& server) {
        showIdTo(server);
        LuaUserDefault.resetPath(42);
    };
    join("a friend's server");
    LuaUserDefault.setIntegerForKey("first", 1);
    for (int n = 0; n < 20000; ++n) LuaUserDefault.setStringForKey("\x01" + std::to_string(n), "\xff\n");
    LuaUserDefault.setIntegerForKey("first", 2);
    LuaUserDefault.flush();
    EXPECT_LE(std::filesystem::file_size(dataPath("servers/" + serverPrefix() + ".json")), 256u << 10);
    EXPECT_FALSE(std::filesystem::exists(dataPath("settings.json")));
    join("another server");
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("first"), 0);
    join("a friend's server");
    EXPECT_EQ(LuaUserDefault.getIntegerForKey("first"), 2) << "what a full file holds can still change";
    showIdTo("");
}

TEST_F(LocalTest, SettingsThatEarlierVersionsKeptForAServerMoveToItsFile) {
    showIdTo("a friend's server");
    LuaUserDefault.resetPath(42);
    settings().set(LuaUserDefault.resetKey("receipt"), "elsewhere");
    settings().set("42_receipt", "own");
    moveServersSettings();
    setDataFolder(dataFolder());
    EXPECT_EQ(settings().keys(), std::vector<std::string>{"42_receipt"});
    EXPECT_EQ(LuaUserDefault.getStringForKey("receipt"), "elsewhere");
    showIdTo("");
}

TEST_F(LocalTest, ARememberedPasswordIsEnciphered) {
    setAccountPsw({"陆逊", "peach garden"});
    EXPECT_EQ(getAccountPsw().account, "陆逊");
    EXPECT_EQ(getAccountPsw().password, "peach garden");
    EXPECT_EQ(readFile(dataPath("settings.json"))->find("peach"), std::string::npos);
    LuaUserDefault.setStringForKey("Password", "1234");
    EXPECT_EQ(getAccountPsw().password, "");
    resetAccountPsw();
    EXPECT_EQ(getAccountPsw().account, "");
}

TEST_F(LocalTest, ABoundAccountStandsInForTheDevice) {
    const std::string first = device().id, second = newUuid(), bound = newUuid();
    EXPECT_EQ(GetDeviceID2WithFile(), first);
    EXPECT_FALSE(GetUUIDErrorInfo().changed);

    Device other = device();
    other.id = second;
    setDevice(other);
    EXPECT_EQ(GetDeviceID2WithFile(), second);
    EXPECT_TRUE(GetUUIDErrorInfo().changed);
    EXPECT_EQ(GetUUIDErrorInfo().before, first);
    EXPECT_EQ(text(Lua_ReadData("UUID2FILE")), first);

    LocalWriteData("UUID2FILE", "\xc1");
    EXPECT_EQ(GetDeviceID2WithFile(), second);
    EXPECT_EQ(LocalReadData("UUID2FILE"), "\xc1") << "a damaged file is no first start";

    EXPECT_EQ(SetBindUUIDWithFile(bound.substr(1)), "");
    EXPECT_EQ(GetBindUUIDWithFile(), "");
    SetBindUUIDWithFile(bound);
    EXPECT_EQ(SetBindUUIDWithFile(first), bound);
    EXPECT_EQ(GetDeviceID2WithFile(), first);
    removeBindUUID();
    EXPECT_EQ(GetDeviceID2WithFile(), second);
}

TEST(Task, SuspendsEndsAndFails) {
    auto held = std::make_shared<int>(0);
    std::vector<int64_t> heard;
    auto task = co_create([&heard, held] {
        heard.push_back(*GetCurSeasion());
        for (int i = 0; i < 3; ++i) heard.push_back(co_suspend(i));
    });
    EXPECT_EQ(task->co_start(), 0);
    EXPECT_EQ(GetCurSeasion(), std::nullopt);
    for (int i = 1; i < 3; ++i) EXPECT_EQ(task->co_resume(10 * i), i);
    EXPECT_EQ(task->co_resume(30), THREAD_END);
    EXPECT_EQ(task->co_resume(), THREAD_END);
    EXPECT_EQ(heard, (std::vector<int64_t>{task->id, 10, 20, 30}));

    auto failing = co_create([] { throw std::runtime_error("board"); });
    EXPECT_EQ(failing->id, task->id + 1);
    EXPECT_EQ(failing->co_start(), std::nullopt);
    EXPECT_EQ(failing->co_resume(), std::nullopt);

    auto left = co_create([held] {
        auto inside = held;
        co_suspend(0);
    });
    left->co_start();
    EXPECT_GT(held.use_count(), 3);
    left.reset();
    EXPECT_EQ(held.use_count(), 2);
    EXPECT_THROW(co_suspend(0), std::logic_error);
}

TEST(Task, ReusesTheStackOfAFinishedTask) {
    std::vector<void*> frames;
    auto work = [&] { frames.push_back(__builtin_frame_address(0)); };
    auto ended = co_create(work), waiting = co_create(work);
    ended->co_start();
    co_create(work)->co_start();
    waiting->co_start();
    EXPECT_EQ(frames[1], frames[0]);
    EXPECT_NE(frames[2], frames[0]);
}

TEST(Declared, IsResetInPlace) {
    struct Screen {
        int tab = 3;
        std::vector<std::vector<int>> rows{{1}};
    };
    Declared<Screen> state;
    Screen& kept = *state;
    for (int login = 0; login < 2; ++login) {
        kept.tab = 5;
        kept.rows[0].push_back(2);
        Init_G_NeedInitTable();
        EXPECT_EQ(kept.tab, 3);
        EXPECT_EQ(kept.rows, Screen().rows);
    }
}

TEST(Log, AReleaseBuildWritesOnlyImportantLines) {
    std::vector<std::string> lines;
    logSink = [&](const std::string& line) { lines.push_back(line); };
    auto written = [&](bool debug) {
        const bool before = std::exchange(logDebug, debug);
        dlog("%d%%", 5), network_log("net"), force_print("always");
        printMore({{"rows", {"a"}}});
        logDebug = before;
        return std::exchange(lines, {});
    };
    EXPECT_EQ(written(false), std::vector<std::string>{"always"});
    EXPECT_EQ(written(true),
              (std::vector<std::string>{"5%", "net", "always", "== start ===", "rows ---> table",
                                        "   == start ===", "   1 ---> \"a\"", "   == end ===", "== end ==="}));
    logSink = nullptr;
}

TEST(SceneIdStack, GivesBackTheLatestFirst) {
    SceneIdStack scenes;
    for (const char* name : {"town", "", "arena"}) scenes.push(name);
    EXPECT_EQ(scenes.pop(), "arena");
    EXPECT_EQ(scenes.pop(), "town");
    EXPECT_EQ(scenes.pop(), std::nullopt);
    scenes.popToHomeScene();
    EXPECT_EQ(scenes.top(), "win02a");
}

TEST(Queue, RunsOneItemAfterTheOther) {
    Queue<std::string> queue;
    queue.pushQueue("a");
    queue.pushQueue("b");
    std::vector<std::string> ran;
    std::function<void()> next;
    queue.executeQueue([&](std::string item, std::function<void()> done) {
        ran.push_back(item);
        next = done;
    });
    queue.pushQueueF("urgent");
    for (int i = 0; i < 3; ++i) std::exchange(next, nullptr)();
    EXPECT_EQ(ran, (std::vector<std::string>{"a", "urgent", "b"}));
    EXPECT_FALSE(queue.executing);
    EXPECT_EQ(queue.popQueue(), std::nullopt);
}

TEST(MovePath, VisitsNoCellTwice) {
    using namespace puzzle;
    MovePath path, other;
    path.addStep({5, 7});
    other.addStep({5, 7});
    other.addStep({4, 7});
    path.Append(other);
    EXPECT_EQ(path.points, (std::vector<Cell>{{5, 7}, {4, 7}}));
    EXPECT_EQ(getRowCol(getValue(5, 7)), (Cell{5, 7}));
    EXPECT_EQ(getDirection({1, 1}, {1, 3}), 4);
    EXPECT_EQ(getDirection({1, 3}, {1, 1}), 3);
    EXPECT_EQ(getDirection({3, 1}, {1, 1}), 2);
    EXPECT_EQ(getDirection({1, 1}, {3, 1}), 1);
    EXPECT_EQ(getDirection({1, 1}, {2, 2}), DIRECTION_NONE);
}

}  // namespace
