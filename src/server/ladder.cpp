#include "server/ladder.h"

#include "profile/army_record.h"
#include "runtime/game_clock.h"
#include "server/player_profile.h"

namespace {

constexpr int64_t COMPUTED_RANKS = 10000;

// The ladder of ranks in the town's arena. It is stored once for all players.
struct Ladder {
    ById<int64_t> seats;  // the holders of the arena's ranks, by rank; only ranks that have changed hands
    int64_t entrants = 0;
    ById<int64_t> worships;  // how often others have honoured each player, by player id
    static void registerKeys(Keys<Ladder>& keys) {
        keys.registerKey("ladder", &Ladder::seats);
        keys.registerKey("ladderEntrants", &Ladder::entrants);
        keys.registerKey("worships", &Ladder::worships);
    }
};

// The player's ranks in the town's arena at the beginning of game days. Only the last days on which the rank has
// changed are kept.
struct RankNotes {
    ById<int64_t> mornings;
    static void registerKeys(Keys<RankNotes>& keys) { keys.registerKey("ladderMornings", &RankNotes::mornings); }
};

void takeLadderSeat(Server& server, int64_t rank, int64_t seat) {
    server.shared().of<Ladder>().seats[rank] = seat;
    if (ServerPlayer* player = seat > 0 ? server.player(seat) : nullptr) {
        constexpr size_t DAYS_KEPT = 8;
        BasicRecord& basic = *player->basic;
        auto& mornings = player->notes.of<RankNotes>().mornings;
        mornings.emplace(gameDayOf(serverNow()), basic.rank);
        mornings.keepLatest(DAYS_KEPT, gameDayOf(serverNow()));
        basic.rank = rank;
        if (basic.historyRank == 0 || rank < basic.historyRank) basic.historyRank = rank;
    }
}

// Returns the simulated player who holds a rank in a new world. The best hundred ranks have one player each. Further
// down, ever more ranks share a player, because opponents there are far apart.
int simulatedPlaceOfRank(int64_t rank) {
    constexpr double SINGLE = 100;
    if (double(rank) <= SINGLE) return SIMULATED_PLAYERS - int(rank);
    const double down = std::log(double(rank) / SINGLE) / std::log(COMPUTED_RANKS / SINGLE);
    return int((SIMULATED_PLAYERS - SINGLE - 1) * (1 - down));
}

}  // namespace

int64_t ladderSeat(Server& server, int64_t rank) {
    const int64_t seat = server.shared().read<Ladder>().seats.get(rank);
    return seat ? seat : -rank;
}

int64_t ladderRankOf(Server& server, int64_t seat) {
    const auto& seats = server.shared().read<Ladder>().seats;
    const auto moved = std::ranges::find(seats, seat, [](auto& one) { return one.second; });
    return moved == seats.end() ? -seat : moved->first;
}

int64_t ladderLength(Server& server) { return COMPUTED_RANKS + server.shared().read<Ladder>().entrants; }

ProfilePtr ladderHolder(Server& server, int64_t rank) {
    if (rank < 1 || rank > ladderLength(server)) return nullptr;
    const int64_t seat = ladderSeat(server, rank);
    if (const ServerPlayer* real = seat > 0 ? server.player(seat) : nullptr)
        return std::make_shared<PlayerProfile>(profileOf(*real, ArmyType_PVPDefence));
    return server.population.simulated(simulatedPlaceOfRank(seat < 0 ? -seat : rank));
}

void enterLadder(Server& server, ServerPlayer& player) {
    if (player.basic.read().rank != 0) return;
    const int64_t last = ladderLength(server) + 1;
    server.shared().of<Ladder>().entrants = last - COMPUTED_RANKS;
    takeLadderSeat(server, last, player.id);
}

void swapLadderRanks(Server& server, int64_t one, int64_t other) {
    const int64_t first = ladderSeat(server, one), second = ladderSeat(server, other);
    takeLadderSeat(server, one, second);
    takeLadderSeat(server, other, first);
}

int64_t ladderRankOn(const ServerPlayer& player, int64_t day) {
    const auto& mornings = player.notes.read<RankNotes>().mornings;
    const auto change = mornings.lower_bound(day);
    // A rank that is noted for a future day was noted while the device had a wrong date.
    if (change == mornings.end() || change->first > gameDayOf(serverNow())) return player.basic.read().rank;
    return change->second;
}

void countWorship(Server& server, int64_t playerId) { ++server.shared().of<Ladder>().worships[playerId]; }

Value ladderSummary(Server& server, const PlayerProfile& one) {
    const int64_t worships = server.shared().read<Ladder>().worships.get(one.id);
    return {{"1", one.id},   {"2", one.name},  {"3", one.face},     {"4", one.vip},
            {"5", worships}, {"7", one.level}, {"8", one.strength}, {"10", unionOf(server, one).name}};
}

// A player's last fights in the town's arena. They are stored as texts, because the two line-ups of a fight consist of
// many values.
struct LadderNotes {
    std::vector<std::string> fights;
    static void registerKeys(Keys<LadderNotes>& keys) { keys.registerKey("ladderFights", &LadderNotes::fights); }
};

void noteLadderFight(ServerPlayer& player, const Value& record) {
    constexpr size_t KEPT = 20;
    auto& fights = player.notes.of<LadderNotes>().fights;
    fights.push_back(record.dump());
    if (fights.size() > KEPT) fights.erase(fights.begin());
}

Value ladderFights(const ServerPlayer& player) {
    Value fights = Value::array();
    for (const std::string& kept : player.notes.read<LadderNotes>().fights) fights.push_back(Value::parse(kept));
    return fights;
}
