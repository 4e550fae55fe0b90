// Who is best in the match-3 mode: on one level, among friends and on the whole server, and on the map.
#include "server/answers/puzzle.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace puzzle {
namespace {

constexpr int64_t NO_SUCH_LEVEL = 9, LEVEL_RANKING = 10, ACTIVITY_RANKING = 12;

using ByScore = std::multimap<int64_t, ProfilePtr, std::greater<>>;

// The same for the same player and occasion, in steps of ten.
int64_t seededScore(int64_t player, int64_t occasion, int64_t least, int64_t most) {
    std::seed_seq seed{player, occasion};
    uint32_t luck = 0;
    seed.generate(&luck, &luck + 1);
    return least + luck % ((most - least) / 10 + 1) * 10;
}

void listBest(Request& request, const ByScore& best) {
    constexpr size_t SHOWN = 50;
    size_t place = 0;
    for (auto& [score, one] : best)
        if (++place <= SHOWN)
            request.extra[std::to_string(place)] = {one->id, score, one->lastLogin, one->name, one->face, one->vip};
}

// 0 on a level that he hasn't won. A simulated player's lies between one star and a good deal more than three.
int64_t bestScoreOf(Server& server, const PlayerProfile& one, const Level& level) {
    if (!one.simulated()) {
        const ServerPlayer* player = server.player(one.id);
        const MapRecord* map =
            player && isPuzzlePlayer(player->basic.read()) ? player->maps.read(level.wayPoint) : nullptr;
        return map && map->honorPve > 0 ? map->scorePve : 0;
    }
    if (one.puzzleMap <= level.wayPoint) return 0;
    return seededScore(one.id, level.wayPoint, level.starCondition[0], level.starCondition[2] * 13 / 10);
}

const Level& rankedLevel(Request& request) {
    const Level* level = MapCondition(request.integer(1));
    request.need(level && !level->isActivity(), NO_SUCH_LEVEL);
    request.code = LEVEL_RANKING;
    request.extra["wayPoint"] = level->wayPoint;
    return *level;
}

void rankFriendsOnLevel(Request& request) {
    const Level& level = rankedLevel(request);
    request.extra["1"] = Value::object();
    for (auto& [id, record] : request.player.friends.all())
        if (const ProfilePtr one = request.server.population.profile(id))
            request.extra["1"][std::to_string(id)] = bestScoreOf(request.server, *one, level);
}

void rankAllOnLevel(Request& request) {
    const Level& level = rankedLevel(request);
    ByScore best;
    for (const ProfilePtr& one : request.server.population.ranking(&PlayerProfile::puzzleMap, request.player))
        if (const int64_t score = bestScoreOf(request.server, *one, level)) best.emplace(score, one);
    listBest(request, best);
}

void topPlayerOnMap(Request& request) {
    const ProfilePtr top = request.server.population.ranking(&PlayerProfile::puzzleMap, request.player).front();
    request.extra = {{"PlayerId", top->puzzleMap >= MAX_MAPID ? top->id : 0},
                     {"Name", top->name},
                     {"FaceImage", top->face},
                     {"StartCount", top->stars},
                     {"VipLevel", top->vip},
                     {"ScorePve", 1}};
}

// ---- The weekend activity

int64_t lastWeeksEnd(const Request& request) { return endOfSeason(request.now) - 7 * ONE_DAY_SEC; }

// The simulated players who have come far enough; the best of a week that is over is its champion. While it runs,
// their scores grow day by day.
ByScore weeksScores(Request& request, int64_t weekEnd) {
    const Activity& road = *activityOf(ROAD_LEVEL);
    const RewardTable& tiers = *road.tiers[BY_SCORE];
    ByScore scores;
    if (request.player.basic.read().MaxMap <= road.opensAbove) return scores;
    const int64_t days = 7 - std::max<int64_t>(weekEnd - request.now - 1, 0) / ONE_DAY_SEC;
    for (int place = 0; place < SIMULATED_PLAYERS; ++place)
        if (const ProfilePtr one = request.server.population.simulated(place); one->puzzleMap > road.opensAbove) {
            // Few come near the top.
            const double skill = std::pow(double(seededScore(one->id, weekEnd, 0, 100000)) / 100000, 12);
            const double last = std::lerp(double(tiers[1].needs()) / 2, double(tiers[tiers.size()].needs()), skill);
            scores.emplace(int64_t(last) * days / 70 * 10, one);
        }
    return scores;
}
ByScore lastWeeksScores(Request& request) { return weeksScores(request, lastWeeksEnd(request)); }

void rankWeek(Request& request, int64_t weekEnd, bool amongFriends) {
    request.need(request.integer(1) == ROAD_LEVEL, NO_SUCH_LEVEL);
    ByScore scores = weeksScores(request, weekEnd);
    int64_t own = integer(at(field(request.player.notes, "roadWeeks"), weekEnd));
    // The champion is always one of the others.
    if (weekEnd <= request.now && !scores.empty()) own = std::min(own, scores.begin()->first);
    if (amongFriends) std::erase_if(scores, [&](auto& one) { return !request.player.friends.has(one.second->id); });
    if (own > 0) scores.emplace(own, request.server.population.profile(request.player.id));
    listBest(request, scores);
    request.code = ACTIVITY_RANKING;
}
void rankLastWeek(Request& request) { rankWeek(request, lastWeeksEnd(request), false); }
void rankThisWeek(Request& request) { rankWeek(request, endOfSeason(request.now), false); }
void rankFriendsLastWeek(Request& request) { rankWeek(request, lastWeeksEnd(request), true); }
void rankFriendsThisWeek(Request& request) { rankWeek(request, endOfSeason(request.now), true); }

void tellOfChampion(Request& request) {
    constexpr std::array<const char*, 3> WORDS{"哇哈哈哈，童鞋们么么哒！", "大家用鲜花砸我吧~：）",
                                               "HOHO~我是第一名，超级棒~*_*"};
    const ByScore scores = lastWeeksScores(request);
    if (scores.empty()) return;
    const PlayerProfile& best = *scores.begin()->second;
    const int64_t flowers =
        (request.now - lastWeeksEnd(request)) / 3600 + bool(request.player.event(COOL_EVENT_SENDFLOWER));
    request.extra = {{"1", best.id},
                     {"2", best.name},
                     {"3", best.face},
                     {"4", best.vip},
                     {"5", flowers},
                     {"6", WORDS[size_t(best.id) % WORDS.size()]},
                     {"7", lastWeeksEnd(request)},
                     {"8", scores.size()},
                     {"championTimes", 1}};
}

void sendFlower(Request& request) {
    request.need(request.player.basic.read().MaxMap > activityOf(ROAD_LEVEL)->opensAbove);
    request.need(!request.player.event(COOL_EVENT_SENDFLOWER), FLOWER_SENT_TODAY);
    request.player.event(COOL_EVENT_SENDFLOWER, COOLDOWN_DAY, 1);
    request.reward("money", 0, FLOWER_COINS);
}

}  // namespace

void loadRankingAnswers() {
    answerInPuzzle<rankLastWeek>(SYS_SOCIAL, "getGlobleLastActRank");
    answerInPuzzle<rankThisWeek>(SYS_SOCIAL, "getGlobleActRank");
    answerInPuzzle<rankFriendsLastWeek>(SYS_SOCIAL, "getFriendLastActRank");
    answerInPuzzle<rankFriendsThisWeek>(SYS_SOCIAL, "getFriendActRank");
    answerInPuzzle<tellOfChampion>(SYS_BASIC, "GetChampionInfo");
    answerInPuzzle<sendFlower>(SYS_BASIC, "SendChampionFlower");
    answer(SYS_SOCIAL, "getFriendMapRank", rankFriendsOnLevel);
    answer(SYS_SOCIAL, "getGlobleMapRank", rankAllOnLevel);
    answer(SYS_SOCIAL, "getGlobleTopMapPlayer", topPlayerOnMap);
}

}  // namespace puzzle
