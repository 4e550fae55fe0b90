// Tests the simulated players, whom the server plays itself, and real players among them.
#include <filesystem>

#include "heroes/card_record.h"
#include "host/device.h"
#include "modes/arena/rankings.h"
#include "server/fortunes.h"
#include "server/player_profile.h"
#include "server/unions.h"
#include "server_test.h"
#include "social/mail_record.h"

TEST_F(ServerTest, AWorldKeepsItsSimulatedPlayersAndTheyGrow) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
    std::filesystem::create_directories(folder);
    auto meet = [&](uint64_t seed) {
        Server started({.world = (folder / "world.db").string(), .seed = seed});
        std::vector<ProfilePtr> all;
        for (int place = 0; place < SIMULATED_PLAYERS; ++place) all.push_back(started.population.simulated(place));
        return all;
    };
    const auto before = meet(7);
    hostClock.advance(28 * 86400);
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
    EXPECT_EQ(extra["count"], 125 + 2) << "the players of the same grade";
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

TEST_F(ServerTest, RankingsChangeFromDayToDayAndAgreeWithEachOther) {
    hostClock.advance(8 * 3600);  // the clock goes on to the evening, when simulated players have fought the world boss
    std::set<std::vector<int64_t>> strongest, strikers;
    constexpr int DAYS = 3;
    for (int day = 0; day < DAYS; ++day, hostClock.advance(86400)) {
        SCOPED_TRACE(day);
        ASSERT_EQ(ask(SYS_BASIC, "rankInfo", int64_t(rankType_strenth), 1, 50), 0);
        std::map<int64_t, Value> known;
        std::vector<int64_t> order;
        for (const Value& row : extra[1][std::to_string(rankType_strenth)]) {
            known[row["1"]] = row;
            order.push_back(row["1"]);
        }
        strongest.insert(order);

        ASSERT_EQ(ask(SYS_INSTANCE, "getWorldBossInfo"), 0);
        std::vector<std::pair<int64_t, int64_t>> damages;
        int met = 0;
        for (auto& [id, row] : extra[1]["playerData"]["playerData"].items()) {
            damages.emplace_back(-row["damage"].get<int64_t>(), std::stoll(id));
            const auto same = known.find(std::stoll(id));
            if (same == known.end()) continue;
            ++met;
            EXPECT_EQ(row["playerName"], same->second["2"]);
            EXPECT_EQ(row["playerLv"], same->second["4"]);
            EXPECT_EQ(row["fightStrenth"], same->second["6"]);
        }
        EXPECT_GE(met, 10) << "the strongest fight the boss, too";
        std::ranges::sort(damages);
        strikers.insert({damages[0].second, damages[1].second, damages[2].second});
    }
    EXPECT_EQ(strongest.size(), size_t(DAYS));
    EXPECT_EQ(strikers.size(), size_t(DAYS));
}

TEST_F(ServerTest, TheDailyRaceGrowsAllDayAndPaysItsFinalRank) {
    basic().ReviveCount = 1, basic().HistoryMaxMap = 100500, basic().DailyMaxMap = 100300;
    hostClock.advance(17.5 * 3600);  // the clock goes on to half past five in the morning
    ASSERT_EQ(ask(SYS_BASIC, "joinDailyMapRank"), 0);
    auto rows = [&] {
        EXPECT_EQ(ask(SYS_BASIC, "getDailyMapRank"), 0);
        return extra;
    };
    auto sum = [](const Value& table) {
        int64_t all = 0;
        for (const Value& row : table) all += row[1].get<int64_t>() - 100000;
        return all;
    };
    const Value morning = rows();
    hostClock.advance(23 * 3600);
    const Value night = rows();
    EXPECT_GT(sum(night), 2 * sum(morning));
    int64_t rank = 1;
    while (night[size_t(rank - 1)][0] != player->base.read().playerName) ++rank;

    hostClock.advance(2 * 86400);
    server->logInFor(*player);
    const std::string letter = "每日排名赛中名列第" + std::to_string(rank) + "，";
    EXPECT_TRUE(std::ranges::any_of(player->mails.all(), [&](auto& mail) {
        return storedForm(mail.second).dump().find(letter) != std::string::npos;
    })) << letter;
}

TEST(ArenaSeasons, TheBestTenthRisesAndTheLastOneFalls) {
    for (int64_t season : {0, 1, 9}) {
        const auto now = arenaSeason(5, season), next = arenaSeason(5, season + 1);
        std::array<std::vector<size_t>, 5> grades;
        for (size_t place = 0; place < now.size(); ++place) grades[size_t(now[place].grade)].push_back(place);
        for (int64_t grade = 1; grade <= 4; ++grade) {
            auto& places = grades[size_t(grade)];
            ASSERT_EQ(places.size(), 125u);
            std::ranges::stable_sort(places, std::greater(), [&](size_t place) { return now[place].endScore(); });
            EXPECT_TRUE(std::ranges::any_of(places, [&](size_t place) { return now[place].gain > 400; }))
                << "nobody fights six times a day";
            EXPECT_EQ(next[places[11]].grade, std::max<int64_t>(grade - 1, 1));
            EXPECT_EQ(next[places[12]].grade, grade);
            EXPECT_EQ(next[places[124]].grade, std::min<int64_t>(grade + 1, 4));
            EXPECT_EQ(next[places[0]].carried, now[places[0]].endScore() / 2);
        }
    }
}

TEST_F(ServerTest, AnOpponentsRankFollowsFromHisPoints) {
    ASSERT_EQ(ask(SYS_BASIC, "getArenaOpponent", false), 0);
    const int64_t rank = extra["2"], score = extra["6"]["ArenaScore"];
    basic().ArenaWins = 1;
    for (auto [own, isBefore] : {std::pair(score + 1, true), {score - 1, false}}) {
        basic().ArenaScore = own;
        ASSERT_EQ(ask(SYS_BASIC, "getSelfArenaRank"), 0);
        EXPECT_EQ(extra["rank"].get<int64_t>() <= rank, isBefore) << own << " to " << score;
    }
}

TEST_F(ServerTest, PlayersMoveBetweenUnionsAndManyStayAlone) {
    auto members = [&] {
        std::map<int64_t, int64_t> unions;
        for (const KeptUnion& one : allUnions(*server))
            for (const KeptMember& member : one.members) unions[member.id] = one.id;
        return unions;
    };
    const auto before = members();
    for (int day = 0; day < 28; ++day) {
        hostClock.advance(86400);
        ASSERT_EQ(ask(SYS_BASIC, "unionInfo", 0, 1, 10), 0);
    }
    const auto after = members();
    const auto gone = std::ranges::count_if(before, [&](auto& one) {
        const auto now = after.find(one.first);
        return now == after.end() || now->second != one.second;
    });
    EXPECT_GT(gone, 20);
    EXPECT_LT(gone, 150) << "most stay where they are";
    EXPECT_NEAR(double(after.size()), 300, 25);
}
