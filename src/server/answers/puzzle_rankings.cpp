// Rankings of the match-3 mode: on a single level, on the map, and in the weekend activity.
#include <ranges>

#include "runtime/plain_text.h"
#include "runtime/text.h"
#include "server/answers/puzzle.h"
#include "server/player_profile.h"
#include "server/server.h"
#include "server/timed_events.h"
#include "social/friend_record.h"

namespace puzzle {
namespace {

constexpr int64_t NO_SUCH_LEVEL = 9, LEVEL_RANKING = 10, ACTIVITY_RANKING = 12;
constexpr size_t SHOWN_PLACES = 50;

using ByScore = std::multimap<int64_t, ProfilePtr, std::greater<>>;

// Returns a random score for a simulated player, in steps of ten. The same player and occasion always give the same
// score.
int64_t seededScore(int64_t player, int64_t occasion, int64_t least, int64_t most) {
    std::seed_seq seed{player, occasion};
    uint32_t luck = 0;
    seed.generate(&luck, &luck + 1);
    return least + luck % ((most - least) / 10 + 1) * 10;
}

void listBest(Request& request, const ByScore& best) {
    size_t place = 0;
    for (auto& [score, one] : best)
        if (++place <= SHOWN_PLACES)
            request.extra[std::to_string(place)] = {one->id, score, one->lastLogin, one->name, one->face, one->vip};
}

// Returns a player's best score on a level; 0 if they haven't won it. A simulated player's score is made up from the
// scores that are usual there.
int64_t bestScoreOf(const PlayerProfile& one, const Level& level) {
    if (!one.simulated()) return one.levelScores.get(level.wayPoint);
    if (one.puzzleMap <= level.wayPoint) return 0;
    // Half of the simulated players reach the level's middle score. Only few come near the top score, or all the best
    // players would have equal scores.
    const double luck = double(seededScore(one.id, level.wayPoint, 0, 100000)) / 50000;
    const auto [weak, middling, great] = level.usualScores;
    const double score = luck < 1 ? std::lerp(weak, middling, luck) : std::lerp(middling, great, std::pow(luck - 1, 4));
    return int64_t(score) / 10 * 10;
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
            request.extra["1"][std::to_string(id)] = bestScoreOf(*one, level);
}

void rankAllOnLevel(Request& request) {
    const Level& level = rankedLevel(request);
    ByScore best;
    for (const ProfilePtr& one : request.server.population.ranking(&PlayerProfile::puzzleMap, request.player))
        if (const int64_t score = bestScoreOf(*one, level)) best.emplace(score, one);
    listBest(request, best);
}

// Names the best player who has won the last level. The answer is empty until somebody has.
void topPlayerOnMap(Request& request) {
    const auto ranking = request.server.population.ranking(&PlayerProfile::puzzleMap, request.player);
    const auto top = std::ranges::find_if(
        ranking, [](const ProfilePtr& one) { return bestScoreOf(*one, *MapCondition(MAX_MAPID)) > 0; });
    if (top == ranking.end()) return;
    request.extra = {{"PlayerId", (*top)->id},      {"Name", (*top)->name},    {"FaceImage", (*top)->face},
                     {"StartCount", (*top)->stars}, {"VipLevel", (*top)->vip}, {"ScorePve", 1}};
}

// ---- The weekend activity

int64_t lastWeeksEnd(const Request& request) { return endOfSeason(request.now) - 7 * ONE_DAY_SEC; }

// Returns a week's scores in the weekend activity, the highest first. While the week runs, the simulated players'
// scores grow day by day. The list is empty for a player who hasn't reached the activity's level yet.
ByScore weeksScores(Request& request, int64_t weekEnd) {
    const Activity& road = *activityOf(ROAD_LEVEL);
    const RewardTable& tiers = *road.tiers[BY_SCORE];
    ByScore scores;
    if (request.player.basic.read().MaxMap <= road.opensAbove) return scores;
    const int64_t days = 7 - std::max<int64_t>(weekEnd - request.now - 1, 0) / ONE_DAY_SEC;
    auto simulatedScore = [&](int64_t id) {
        // Few simulated players come near the activity's highest score.
        const double skill = std::pow(double(seededScore(id, weekEnd, 0, 100000)) / 100000, 12);
        const double last = std::lerp(double(tiers[1].needs()) / 2, double(tiers[tiers.size()].needs()), skill);
        return int64_t(last) * days / 70 * 10;
    };
    // Simulated players who reached the activity's level only after the week's end are left out. Otherwise last week's
    // ranking would still change.
    const int64_t began = gameDayOf(request.server.population.began());
    const int64_t lastDay = std::max<int64_t>(gameDayOf(std::min(weekEnd - 1, request.now)) - began, 0);
    for (const ProfilePtr& one : request.server.population.ranking(&PlayerProfile::puzzleMap, request.player)) {
        if (one->puzzleMap <= road.opensAbove) break;
        if (one->simulated() && puzzleLevelOn(lastDay, one->place) <= road.opensAbove) continue;
        const int64_t score = one->simulated() ? simulatedScore(one->id) : one->roadWeeks.get(weekEnd);
        if (score > 0) scores.emplace(score, one);
    }
    return scores;
}
ByScore lastWeeksScores(Request& request) { return weeksScores(request, lastWeeksEnd(request)); }

void rankWeek(Request& request, int64_t weekEnd, bool amongFriends) {
    request.need(request.integer(1) == ROAD_LEVEL, NO_SUCH_LEVEL);
    ByScore scores = weeksScores(request, weekEnd);
    if (amongFriends)
        std::erase_if(scores, [&](auto& one) {
            return one.second->id != request.player.id && !request.player.friends.has(one.second->id);
        });
    listBest(request, scores);
    request.code = ACTIVITY_RANKING;
}
void rankLastWeek(Request& request) { rankWeek(request, lastWeeksEnd(request), false); }
void rankThisWeek(Request& request) { rankWeek(request, endOfSeason(request.now), false); }
void rankFriendsLastWeek(Request& request) { rankWeek(request, lastWeeksEnd(request), true); }
void rankFriendsThisWeek(Request& request) { rankWeek(request, endOfSeason(request.now), true); }

// Returns the champion's title that the player has won last week; null if another player has won it.
ChampionTitle* ownTitle(Request& request, const ByScore& scores) {
    if (scores.empty() || scores.begin()->second->id != request.player.id) return nullptr;
    ChampionTitle& title = request.player.notes.of<ChampionNotes>().last;
    if (title.week != lastWeeksEnd(request)) title = {lastWeeksEnd(request), title.times + 1};
    return &title;
}

void tellOfChampion(Request& request) {
    const ByScore scores = lastWeeksScores(request);
    if (scores.empty()) return;
    const PlayerProfile& best = *scores.begin()->second;
    const ChampionTitle* own = ownTitle(request, scores);
    ChampionTitle title = own ? *own : best.title;
    // The champion hasn't looked at last week's result yet, so their profile doesn't count this title yet. It is added
    // here.
    if (title.week != lastWeeksEnd(request)) title = {.times = title.times + 1};
    const int64_t flowers =
        (request.now - lastWeeksEnd(request)) / 3600 + bool(request.player.event(COOL_EVENT_SENDFLOWER));
    request.extra = {{"1", best.id},
                     {"2", best.name},
                     {"3", best.face},
                     {"4", best.vip},
                     {"5", flowers},
                     {"6", title.words},
                     {"7", lastWeeksEnd(request)},
                     {"8", scores.size()},
                     {"championTimes", title.times}};
}

void takeChampionsWords(Request& request) {
    ChampionTitle* title = ownTitle(request, lastWeeksScores(request));
    request.need(title);
    request.need(isPlainText(request.text(1), MOST_CHAMPION_LETTERS) && safeCheck(request.text(1)), ERROR_INDEX);
    title->words = request.text(1);
}

void sendFlower(Request& request) {
    const ByScore scores = lastWeeksScores(request);
    request.need(!scores.empty() && !ownTitle(request, scores));
    request.need(!request.player.event(COOL_EVENT_SENDFLOWER), FLOWER_SENT_TODAY);
    request.player.event(COOL_EVENT_SENDFLOWER, COOLDOWN_DAY, 1);
    request.reward({MONEY, FLOWER_COINS});
}

// ---- The ranking for special activities that are announced outside the game. It shows last weekend's scores

void rankLimitedActivity(Request& request) {
    request.need(request.integer(1) > 0, NO_SUCH_LEVEL);
    listBest(request, lastWeeksScores(request));
    request.code = LEVEL_RANKING;
}

}  // namespace

int64_t placeOnLevel(Request& request, const Level& level, bool amongFriends) {
    const int64_t own = levelOf(request.player, level.wayPoint).scorePve;
    int64_t place = 1;
    for (const ProfilePtr& one : request.server.population.ranking(&PlayerProfile::puzzleMap, request.player))
        if (!amongFriends || request.player.friends.has(one->id)) place += bestScoreOf(*one, level) > own;
    return place;
}

void loadRankingAnswers() {
    answer(SYS_SOCIAL, "getGlobleMapRankLimitActivity", rankLimitedActivity, PUZZLE_GAME);
    answer(SYS_BASIC, "SendChampionWords", takeChampionsWords, PUZZLE_GAME);
    answer(SYS_SOCIAL, "getGlobleLastActRank", rankLastWeek, PUZZLE_GAME);
    answer(SYS_SOCIAL, "getGlobleActRank", rankThisWeek, PUZZLE_GAME);
    answer(SYS_SOCIAL, "getFriendLastActRank", rankFriendsLastWeek, PUZZLE_GAME);
    answer(SYS_SOCIAL, "getFriendActRank", rankFriendsThisWeek, PUZZLE_GAME);
    answer(SYS_BASIC, "GetChampionInfo", tellOfChampion, PUZZLE_GAME);
    answer(SYS_BASIC, "SendChampionFlower", sendFlower, PUZZLE_GAME);
    answer(SYS_SOCIAL, "getFriendMapRank", rankFriendsOnLevel, PUZZLE_GAME);
    answer(SYS_SOCIAL, "getGlobleMapRank", rankAllOnLevel, PUZZLE_GAME);
    answer(SYS_SOCIAL, "getGlobleTopMapPlayer", topPlayerOnMap, PUZZLE_GAME);
}

}  // namespace puzzle
