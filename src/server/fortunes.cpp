#include "server/fortunes.h"

#include "modes/campaign/stage_run.h"
#include "runtime/game_clock.h"
#include "server/server.h"
#include "server/timed_events.h"

namespace {

uint64_t seedOf(Server& server) { return uint64_t(server.shared().read<WorldNotes>().seed); }

// Returns the last day on which a simulated player got further than ever before. Like real players, simulated ones
// sometimes return to the city and start again at stage 1. They then need some days to get further than before.
int64_t lastAdvance(uint64_t seed, int place, int64_t day) {
    const int64_t climb = 2 + int64_t(luckOf(seed, place, LUCK_OF_LIFE, 0) * 4);
    return std::max<int64_t>(day - (day + place) % climb, 0);
}

// Returns the points that a simulated player wins in an arena season. Most of them fight now and then. A few in each
// grade fight as often as a real player who comes twice a day, and every few seasons these are different ones. Stronger
// players win a little more.
int64_t gainOfSeason(uint64_t seed, int place, int64_t season) {
    constexpr double IDLE = 30, ARDENT = 1250;
    constexpr int64_t LASTS = 2;
    const double zeal = std::pow(luckOf(seed, place, LUCK_IN_ARENA, (season + 100 + place) / LASTS), 4);
    const double form = .7 + .3 * luckOf(seed, place, LUCK_IN_ARENA, -season - 100);
    return int64_t((IDLE + ARDENT * zeal) * form * (.85 + .3 * place / SIMULATED_PLAYERS));
}

// Ends an arena season for the simulated players. The best ones of each grade rise and the last ones fall. As many fall
// into a grade as rise from it, so that each grade keeps its size.
void endSeason(std::vector<SeasonStanding>& all) {
    constexpr int64_t BEST = 1, LAST = 4;
    std::array<std::vector<SeasonStanding*>, LAST + 1> grades;
    for (SeasonStanding& one : all) grades[size_t(one.grade)].push_back(&one);
    for (auto& grade : grades) {
        std::ranges::stable_sort(grade, std::greater(), &SeasonStanding::endScore);
        for (size_t n = 0; n < grade.size() / 10; ++n) {
            grade[n]->grade = std::max(grade[n]->grade - 1, BEST);
            SeasonStanding& last = *grade[grade.size() - 1 - n];
            last.grade = std::min(last.grade + 1, LAST);
        }
    }
    for (SeasonStanding& one : all) {
        one.before += one.gain;
        one.carried = one.endScore() / 2;
    }
}

}  // namespace

double luckOf(uint64_t seed, int place, Luck in, int64_t occasion) {
    uint64_t mixed = seed;
    for (uint64_t part : {uint64_t(place), uint64_t(in), uint64_t(occasion), uint64_t(0)}) {
        mixed = (mixed ^ part) * 0x9e3779b97f4a7c15;
        mixed ^= mixed >> 31;
    }
    return double(mixed >> 11) / double(1ull << 53);
}

double luckOf(Server& server, int place, Luck in, int64_t occasion) {
    return luckOf(seedOf(server), place, in, occasion);
}

// Returns the furthest stage of a simulated player. It grows by the same factor from each player to the next stronger
// one. It also grows with the world's age: fast at first, and for some players more than for others.
int64_t stageReached(uint64_t seed, int place, int64_t day) {
    // The furthest stages of the weakest and of the strongest simulated player in a new world.
    constexpr double WEAKEST = 50, STRONGEST = 5000;
    const double since = double(lastAdvance(seed, place, day)), zeal = .75 + luckOf(seed, place, LUCK_OF_LIFE, 1) / 2;
    // How much the furthest stage has grown: by 25 % after a week, and by 100 % after 15 weeks.
    const double gain = zeal * std::log2(1 + since / 7) / 4;
    const double first = WEAKEST * std::pow(STRONGEST / WEAKEST, double(place) / (SIMULATED_PLAYERS - 1));
    return std::min(int64_t(first * (1 + gain) + std::sqrt(since) + 50 * luckOf(seed, place, LUCK_OF_LIFE, 2)),
                    int64_t(LAST_STAGE));
}

int64_t stageReached(Server& server, int place, int64_t time) {
    const int64_t age = gameDayOf(time) - gameDayOf(server.population.began());
    return stageReached(seedOf(server), place, std::max<int64_t>(age, 0));
}

std::vector<SeasonStanding> arenaSeason(uint64_t seed, int64_t season) {
    constexpr int64_t OLDER_SEASONS = 3;  // arena seasons before the world began, so that nobody begins without points
    std::vector<SeasonStanding> all(SIMULATED_PLAYERS);
    for (int place = 0; place < SIMULATED_PLAYERS; ++place)
        all[size_t(place)].grade = 4 - place * 4 / SIMULATED_PLAYERS;
    for (int64_t now = -OLDER_SEASONS;; ++now) {
        for (int place = 0; place < SIMULATED_PLAYERS; ++place)
            all[size_t(place)].gain = gainOfSeason(seed, place, now);
        if (now >= season) return all;
        endSeason(all);
    }
}

const std::vector<SeasonStanding>& arenaSeason(Server& server, int64_t time) {
    // Keeps the arena season's results for the next call, because profiles are made one player after the other.
    thread_local std::pair<uint64_t, int64_t> kept{0, -1};
    thread_local std::vector<SeasonStanding> standings;
    const int64_t season = (endOfSeason(time) - endOfSeason(server.population.began())) / (7 * ONE_DAY_SEC);
    const std::pair wanted{seedOf(server), std::max<int64_t>(season, 0)};
    if (std::exchange(kept, wanted) != wanted) standings = arenaSeason(wanted.first, wanted.second);
    return standings;
}
