// Tests the file in which the server keeps its world, that is all players' data: files that other versions have
// written, damaged records, and a full disk.
#include <filesystem>

#include "engine/files.h"
#include "host/clock.h"
#include "host/device.h"
#include "host/log.h"
#include "host/message.h"
#include "quests/guide/guide_steps.h"
#include "server/answers/war_world.h"
#include "server/ladder.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/session.h"
#include "server/unions.h"
#include "server/world_store.h"
#include "tests/server/server_test.h"

namespace {

struct WorldFile : testing::Test {
    static constexpr int64_t PLAYER = 20000001;

    WorldFile() {
        hostClock.set(1715745600);
        std::filesystem::create_directories(folder);
        Server(config).create({.account = 1, .player = PLAYER, .device = "test"});
        change("INSERT INTO accounts VALUES (1, 1, 'test', '', 20000001)");
        std::filesystem::remove(config.world + ".copy");
    }
    ~WorldFile() override {
        hostClock.release();
        std::filesystem::remove_all(folder);
    }

    void change(const std::string& sql) {
        sqlite3* database = nullptr;
        sqlite3_open(config.world.c_str(), &database);
        EXPECT_EQ(sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sql;
        sqlite3_close(database);
    }
    void store(SystemId system, const Value& row) {
        std::string hex;
        for (unsigned char byte : packMessage(row))
            hex += {"0123456789abcdef"[byte / 16], "0123456789abcdef"[byte % 16]};
        change("UPDATE records SET data = x'" + hex + "' WHERE player > 0 AND system = " + std::to_string(system));
    }
    void expectUntouched(WorldTrouble why) {
        const auto before = readFile(config.world);
        try {
            Server server(config);
            ADD_FAILURE() << "the world opens";
        } catch (const WorldFault& fault) {
            EXPECT_EQ(fault.trouble, why) << fault.what();
        }
        EXPECT_TRUE(readFile(config.world) == before);
    }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    const ServerConfig config{.world = folder / "world.db"};
};

TEST_F(WorldFile, AValueOfAnotherTypeIsReadOrStopsTheStart) {
    for (const Value& diamonds : {Value("77777"), Value(77777.25)}) {
        store(SYS_BASIC, {{"Gold", diamonds}, {"KeyOfAnotherBuild", 1}});
        EXPECT_EQ(Server(config).value(PLAYER, "mBasicInfo", "Gold"), 77777) << diamonds;
    }
    std::filesystem::remove(config.world + ".copy");
    store(SYS_BASIC, {{"Gold", {77777, 0}}});
    expectUntouched(WorldTrouble::DAMAGED);
}

TEST_F(WorldFile, ANewerWorldIsLeftAloneThoughItsCopyIsOlder) {
    Server{config};
    change("PRAGMA user_version = " + std::to_string(WorldStore::VERSION + 1));
    expectUntouched(WorldTrouble::NEWER);
}

TEST_F(WorldFile, NotesOfVersionOneAreReadAndCanBeRemoved) {
    change("DELETE FROM records WHERE player > 0 AND system = 0 AND id != 'day'");
    change("UPDATE records SET id = 0 WHERE player > 0 AND system = 0");
    store(SYS_NONE, {{"warKills", 7}, {"warMerit", 3}, {"gate", {{"level", 9}}}});
    {
        Server server(config);
        Notes& notes = server.player(PLAYER)->notes;
        notes.erase("gate");
        notes["warMerit"] = 4;
        server.keep();
    }
    Server server(config);
    const Value& notes = server.player(PLAYER)->notes;
    EXPECT_EQ(notes["warKills"], 7);
    EXPECT_EQ(notes["warMerit"], 4);
    EXPECT_FALSE(notes.contains("gate"));
}

TEST_F(WorldFile, SharedNotesAreReadByTheirStoredNames) {
    Server server(config);
    server.shared().all().update(Value::parse(R"({
        "firstGifts": 7, "ladder": {"5": 20000001}, "ladderEntrants": 3, "worships": {"20000001": 4},
        "unions": {"2001": {"id": 2001, "name": "旧盟"}}, "lastUnion": 2001,
        "countryWar": {"ends": 1715800000, "next": 1715800000, "conquests": [0, 9, 0, 0]}})"));
    EXPECT_EQ(server.firstGifts(), 307);
    EXPECT_EQ(ladderLength(server), 10003);
    ASSERT_EQ(ladderHolder(server, 5)->id, PLAYER);
    EXPECT_EQ(ladderSummary(server, *ladderHolder(server, 5))["5"], 4);
    EXPECT_EQ(findUnion(server, 2001)->name, "旧盟");
    EXPECT_EQ(newUnionId(server), 2002);
    EXPECT_EQ(country_war::War(server).conquests[1], 9);
}

TEST_F(WorldFile, AnUnreadableRecordBringsTheCopyBackAndIsSetAside) {
    Server(config).give(PLAYER, "mBasicInfo", "Gold", 500);
    for (const char* aside : {".damaged", ".damaged2"}) {
        change("UPDATE records SET data = x'c1' WHERE id = 1001");
        const auto damaged = readFile(config.world);
        Server server(config);
        EXPECT_EQ(server.takeTrouble(), WorldTrouble::RESTORED);
        EXPECT_EQ(server.value(PLAYER, "mBasicInfo", "Gold"), 500);
        EXPECT_TRUE(readFile(config.world + aside) == damaged);
    }
    EXPECT_FALSE(Server(config).takeTrouble());
}

TEST_F(WorldFile, ChangesThatCannotBeWrittenAreRefusedAndReported) {
    Server server(config);
    auto ask = [&](const char* operation) {
        return server.answered(*server.player(PLAYER), {SYS_BASIC, cGetMessageCode(operation), 0}).back()[2];
    };
    {
        FullDisk full;
        EXPECT_NE(ask("GetShareReward"), 0);
        EXPECT_TRUE(server.takeTrouble());
        EXPECT_EQ(ask("checkNet"), 0) << "this operation changes nothing";
    }
    EXPECT_EQ(ask("GetShareReward"), 0);
    EXPECT_EQ(server.value(PLAYER, "mBasicInfo", "Gold"), 20);
}

TEST_F(WorldFile, PlayingNeedsNoMoreRoomOnTheDisk) {
    Server server(config);
    auto room = [this] {
        int64_t blocks = 0;
        for (const char* part : {"", "-wal"}) {
            struct stat file;
            EXPECT_EQ(stat((config.world + part).c_str(), &file), 0);
            blocks += file.st_blocks;
        }
        return blocks;
    };
    const int64_t before = room();
    for (int fight = 0; fight < 100; ++fight) server.give(PLAYER, "mBasicInfo", "Gold", fight);
    EXPECT_EQ(room(), before);
}

TEST_F(WorldFile, AnAbsenceThatCantBeStoredIsPaidOnceThereIsRoom) {
    Server server(config);
    auto money = [&] { return integer(server.value(PLAYER, "mBasicInfo", "Money")); };
    auto checkNet = [&] {
        server.answeredToClient(*server.player(PLAYER), {SYS_BASIC, cGetMessageCode("checkNet"), 0});
    };
    server.player(PLAYER)->basic->RookieStep = STEP_GUIDE_OVER;
    server.logInFor(*server.player(PLAYER));
    hostClock.advance(3 * 3600);
    const int64_t before = money();
    {
        FullDisk full;
        server.logInFor(*server.player(PLAYER));
        checkNet();
    }
    EXPECT_EQ(money(), before);
    checkNet();
    const int64_t paid = money();
    EXPECT_GT(paid, before);
    checkNet();
    EXPECT_EQ(money(), paid) << "the absence is paid once";
}

TEST_F(WorldFile, TimedChangesThatCannotBeWrittenAreLogged) {
    Server server(config);
    std::string log;
    logSink = [&](const std::string& line) { log += line; };
    server.player(PLAYER)->basic->Gold = 7;
    {
        FullDisk full;
        server.step();
    }
    logSink = nullptr;
    EXPECT_NE(log.find("world: "), log.npos) << log;
    EXPECT_TRUE(server.takeTrouble());
}

TEST_F(WorldFile, AFirstStartOnAFullDiskLeavesNothingBehind) {
    const ServerConfig first{.world = config.world + ".first"};
    {
        FullDisk full;
        EXPECT_THROW(Server{first}, WorldFault);
    }
    EXPECT_FALSE(Server(first).takeTrouble());
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(first.world).permissions() & (perms::group_all | perms::others_all), perms::none);
}

TEST_F(WorldFile, AWorldCopiedWithoutWriteAccessCanBePlayed) {
    std::filesystem::permissions(config.world, std::filesystem::perms::owner_read);
    Server(config).give(PLAYER, "mBasicInfo", "Gold", 500);
    EXPECT_EQ(Server(config).value(PLAYER, "mBasicInfo", "Gold"), 500);
}

TEST_F(WorldFile, AbsentPlayersAreUnloadedWithNothingLost) {
    Server server(config);
    for (int64_t id = PLAYER + 1; id < PLAYER + 40; ++id)
        server.create({.account = id, .player = id, .device = "test"});
    server.player(PLAYER)->basic->Gold = 7;
    server.player(PLAYER)->reckoned.ensign.first = -1;
    server.step();
    EXPECT_EQ(server.player(PLAYER)->reckoned.ensign.first, 0) << "the player was loaded again";
    EXPECT_EQ(server.value(PLAYER, "mBasicInfo", "Gold"), 7);
}

}  // namespace
