// The town's rankings: five general ones, one for the town's tower, and one for each of its trials.
#include "heroes/card_record.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/arena/rankings.h"
#include "modes/challenges/instance_record.h"
#include "profile/army_record.h"
#include "runtime/repository.h"
#include "server/answers.h"
#include "server/ladder.h"
#include "server/player_profile.h"
#include "server/union_values.h"

namespace {

struct Places {
    int64_t first, last;
};

Value rankedPlayer(const PlayerProfile& one) {
    return {{"1", one.id}, {"2", one.name}, {"3", one.face}, {"4", one.level}, {"6", one.topStrength}};
}

// ---- The five general rankings. Rows are listed by place, and the player's own row as `selfData`

struct SeenRank {
    int64_t day = 0;
    int64_t rank = 0;    // the rank that the player last saw on this day
    int64_t before = 0;  // the rank that the player saw on an earlier day
    static void registerKeys(Keys<SeenRank>& keys) {
        keys.registerKey("day", &SeenRank::day);
        keys.registerKey("rank", &SeenRank::rank);
        keys.registerKey("before", &SeenRank::before);
    }
};
struct RankingNotes {
    ById<SeenRank> standings;  // the ranks that the player has seen, by the ranking's type
    static void registerKeys(Keys<RankingNotes>& keys) { keys.registerKey("standings", &RankingNotes::standings); }
};

// Adds two ranks to the player's own row in a ranking: the present one, and the last one that they saw on an earlier
// day.
Value withStanding(ServerPlayer& player, int64_t type, Value row, int64_t rank) {
    SeenRank& seen = player.notes.of<RankingNotes>().standings[type];
    if (seen.day != player.gameDay()) seen = {.day = player.gameDay(), .before = seen.rank ? seen.rank : rank};
    seen.rank = rank;
    row.update({{"rank", rank}, {"todayRecord", rank}, {"yesterdayRecord", seen.before}});
    return row;
}

Value boardOfValue(Request& request, int64_t type, int64_t PlayerProfile::*value, Places places) {
    const auto ranking = request.server.population.ranking(value, request.player);
    auto rowAt = [&](int64_t place) {
        const PlayerProfile& one = *ranking[size_t(place - 1)];
        Value row = rankedPlayer(one);
        row.update({{"5", unionOf(request.server, one).name}, {"6", one.*value}});
        return row;
    };
    Value rows = Value::object();
    for (int64_t place = places.first; place <= std::min(places.last, std::ssize(ranking)); ++place)
        rows[std::to_string(place)] = rowAt(place);
    if (const int64_t own = rankIn(ranking, request.player.id))
        rows["selfData"] = withStanding(request.player, type, rowAt(own), own);
    return rows;
}

Value boardOfLadder(Request& request, Places places) {
    Server& server = request.server;
    Value rows = Value::object();
    for (int64_t place = places.first; place <= places.last; ++place)
        if (const ProfilePtr one = ladderHolder(server, place))
            rows[std::to_string(place)] = ladderSummary(server, *one);
    if (const int64_t own = request.player.basic.read().rank)
        rows["selfData"] = withStanding(request.player, rankType_pvp,
                                        ladderSummary(server, profileOf(request.player, ArmyType_PVPDefence)), own);
    return rows;
}

Value boardOfUnions(Request& request, Places places) {
    const auto ranking = unionRanking(request.server);
    const int64_t ownUnion = profileOf(request.player).unionId;
    Value rows = unionRankRows(request.server, ranking, places.first, places.last);
    for (int64_t place = 1; place <= std::ssize(ranking); ++place)
        if (const auto& [kept, strength] = ranking[size_t(place - 1)]; kept.id == ownUnion)
            rows["selfData"] = withStanding(request.player, rankType_union,
                                            unionRankRows(request.server, ranking, place, place).front(), place);
    return rows;
}

Value townBoard(Request& request, int64_t type, Places places) {
    if (type == rankType_pvp) return boardOfLadder(request, places);
    if (type == rankType_union) return boardOfUnions(request, places);
    const auto value = type == rankType_lv        ? &PlayerProfile::level
                       : type == rankType_strenth ? &PlayerProfile::topStrength
                                                  : &PlayerProfile::campaignStars;
    return boardOfValue(request, type, value, places);
}

// ---- Tower and trials. A simulated player's result follows from their stage and strength. 0 means no result

int64_t floorReached(const PlayerProfile& one) {
    if (!one.simulated()) return one.towerFloor;
    return std::min<int64_t>(int64_t(std::sqrt(double(one.stage))), TOWER_TOP_FLOOR);
}

int64_t trialScore(int64_t id, const PlayerProfile& one) {
    if (!one.simulated()) return one.trialScores.get(id);
    const auto trial = Repository.Instance[id];
    const double surplus = double(one.strength) / std::max(trial->Fighting, 1);
    if (!isDamageTrial(id)) return surplus < 1 ? 0 : 12 + int64_t(78 / std::sqrt(surplus));
    // A player with the advised strength beats the boss. Weaker ones take a part of the boss's health.
    return int64_t(Repository.Stats[Repository.Card[trial->BossID]->StatsID]->MaxHP * std::min(surplus, 1.));
}

Value boardOfResults(Request& request, int64_t type, Places places) {
    const bool tower = type == rankType_tower, lowWins = !tower && !isDamageTrial(type);
    std::vector<std::pair<int64_t, ProfilePtr>> results;
    for (const ProfilePtr& one : request.server.population.ranking(&PlayerProfile::strength, request.player))
        if (const int64_t result = tower ? floorReached(*one) : trialScore(type, *one))
            results.emplace_back(result, one);
    // Among equals, real players come first. So a result that nobody can surpass always brings the first place.
    std::ranges::stable_sort(results, {}, [&](auto& entry) {
        return std::pair(lowWins ? entry.first : -entry.first, entry.second->simulated());
    });

    Value lists{{std::to_string(type), Value::array()}};
    for (int64_t place = 1; place <= std::ssize(results); ++place) {
        const auto& [result, one] = results[size_t(place - 1)];
        const bool own = one->id == request.player.id, listed = place >= places.first && place <= places.last;
        if (!own && !listed) continue;
        Value row = rankedPlayer(*one);
        if (tower) {
            row.update({{"5", result}, {"7", one->towerTime ? one->towerTime : one->lastLogin}});
        } else {
            row["7"] = result;
            // Each trial has a line-up of its own, which profiles don't contain. Loading the records of all players in
            // the ranking would block the server, so the others' rows show their main line-up.
            const auto heroes = own ? profileOf(request.player, type).heroes : one->heroes;
            int position = RANKED_HEROES;
            for (const CardRecord& hero : heroes)
                for (int64_t value : {hero.DataID, hero.Quality, hero.Level}) row[std::to_string(position++)] = value;
        }
        if (listed) lists[std::to_string(type)].push_back(row);
        if (own) lists["selfData"] = row, lists["selfData"]["rank"] = place;
    }
    return lists;
}

void rankInfo(Request& request) {
    constexpr int64_t MOST_PLACES = 50, LAST_PLACE = 100000;
    const int64_t type = request.integer(1), first = request.integer(2);
    request.need(first >= 1 && first <= LAST_PLACE, ERROR_INDEX);
    const Places places{first, std::min(request.integer(3), first + MOST_PLACES - 1)};
    const bool trial = type >= RankType_Instance.min && type <= RankType_Instance.max && Repository.Instance[type];
    Value lists = trial || type == rankType_tower ? boardOfResults(request, type, places) : Value::object();
    for (int64_t board = rankType_lv; board <= rankType_fbStar; ++board)
        if (type == rankType_all || type == board) lists[std::to_string(board)] = townBoard(request, board, places);
    request.extra = Value::array({type, lists});
}

}  // namespace

void loadLeaderboardAnswers() { answer(SYS_BASIC, "rankInfo", rankInfo); }
