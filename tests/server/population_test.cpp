// Simulated players, and real ones among them.
#include <filesystem>

#include "heroes/card_record.h"
#include "host/device.h"
#include "server/player_profile.h"
#include "server_test.h"

TEST_F(ServerTest, AWorldKeepsItsPlayersAndTheyGrow) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    std::filesystem::create_directories(folder);
    auto meet = [&](uint64_t seed) {
        Server started({.world = (folder / "world.db").string(), .seed = seed});
        std::vector<ProfilePtr> all;
        for (int place = 0; place < SIMULATED_PLAYERS; ++place) all.push_back(started.population.simulated(place));
        return all;
    };
    const auto before = meet(7);
    hostClock.advance(7 * 86400);
    const auto after = meet(8);
    std::filesystem::remove_all(folder);

    std::set<std::string> names;
    for (size_t place = 0; place < before.size(); ++place) {
        SCOPED_TRACE(place);
        const PlayerProfile &was = *before[place], &is = *after[place];
        names.insert(is.name);
        EXPECT_EQ(std::tie(was.id, was.name, was.face), std::tie(is.id, is.name, is.face));
        EXPECT_TRUE(std::ranges::equal(was.heroes, is.heroes, {}, &CardRecord::DataID, &CardRecord::DataID));
        EXPECT_GT(is.stage, was.stage);
        EXPECT_GT(is.strength, was.strength);
        EXPECT_EQ(is.worn.size(), place < 100 ? 0 : is.heroes.size());
    }
    EXPECT_EQ(names.size(), 500u);
    EXPECT_NE(server->population.simulated(0)->name, before[0]->name) << "another world, other players";
    EXPECT_EQ(ask(SYS_PLAYER, "SetPlayerName", server->population.simulated(0)->name), PLAYER_NAME_ERROR);
}

TEST_F(ServerTest, RealPlayersStandInEachOthersRankingsAndRecords) {
    ServerPlayer& other = server->standIn();
    EXPECT_EQ(ask(SYS_BASIC, "getSelfArenaRank"), 0);
    EXPECT_EQ(extra["count"], 125 + 2) << "those of his grade";
    server->give(other.id, "mBasicInfo", "ArenaScore", 9000);
    EXPECT_EQ(ask(SYS_BASIC, "getArenaWorldRank"), 0);
    EXPECT_EQ(extra[0]["2"], "孟尝君");

    player->notes["arenaOpponent"] = other.id;
    ASSERT_EQ(ask(SYS_BASIC, "arenaReadyGo", other.id), 0);
    ASSERT_EQ(ask(SYS_BASIC, "arenaUpload", Value{{"finish", false}}), 0);
    EXPECT_EQ(askAs(other, SYS_BASIC, "pvpRecord"), 0);
    EXPECT_EQ(extra[0]["challenge"]["id"], player->id);

    hostClock.advance(4 * 86400);
    EXPECT_EQ(ask(SYS_BASIC, "pvpRecord"), 0);
    EXPECT_GE(extra.size(), 1u + 3) << "three of the four missed days bring attacks";
    EXPECT_LE(extra.size(), 1u + 9);
    EXPECT_EQ(extra.back()["challenged"]["id"], player->id);
}
