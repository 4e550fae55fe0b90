// Lets a bot play the match-3 levels, to measure how hard they are:
//   puzzle_bot                  all levels: wins, stars, reshuffles because no swap was possible, and the time of a
//                               move; fails if a level is won too often or too seldom, or reshuffled too often
//   puzzle_bot 1024 1030-1040   only these levels
//   puzzle_bot 1024 --seed 7    shows one game, board by board
//   puzzle_bot 1024 --tune      finds the moves, time or score with which the bot wins as often as it should
//   puzzle_bot 1024 --stars     finds the scores for the stars, and those that players reach on the level
// The bot plays each level 1,000 times, or as often as --games N says.
#include <chrono>

#include "puzzle/rules/bot.h"
#include "puzzle/rules/level_text.h"

namespace {

using namespace puzzle;

// The percentage of games that the bot should win on a level.
struct Band {
    int least, most;
    int middle() const { return most == 100 ? least + 3 : (least + most) / 2; }
};

Band bandOf(int64_t level) {
    if (level > MAX_MAPID) return {100, 100};  // the levels of activities can't be lost
    if (level < 1010) return {95, 100};
    if (puzzleLessons().contains(level)) return {85, level <= 1020 ? 95 : 100};
    if (level <= 1020) return {80, 95};
    if (level == 1030 || level % 20 == 0) return {40, 55};
    if (level <= 1040) return {65, 85};
    // Later levels get harder and easier in waves.
    if (level % 20 == 10) return {80, 92};
    return level % 10 == 4 || level % 10 == 8 ? Band{50, 60} : Band{65, 80};
}

// The value below which `share` percent of all values lie.
int percentile(std::vector<int> values, int share) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    return values[std::min(values.size() - 1, values.size() * size_t(share) / 100)];
}

int roundedDown(int score) { return score - score % (score < 2000 ? 10 : score < 20000 ? 100 : 500); }

struct Results {
    std::vector<int> winningScores;
    int moves = 0, reshuffles = 0;
    std::chrono::duration<double, std::micro> inTheRules{};
};

Results playGames(const Level& level, int games) {
    Results results;
    for (int seed = 1; seed <= games; ++seed) {
        Bot bot(level, uint64_t(seed));
        while (bot.isPlaying()) {
            const Lesson::Move move = bot.choose();
            const auto begin = std::chrono::steady_clock::now();
            bot.play(move);
            results.inTheRules += std::chrono::steady_clock::now() - begin;
        }
        results.moves += bot.moves;
        results.reshuffles += bot.game.reshuffles;
        if (bot.game.outcome == Outcome::Won) results.winningScores.push_back(bot.game.PVEScore);
    }
    return results;
}

bool report(const Level& level, int games) {
    const Results results = playGames(level, games);
    const int wins = int(results.winningScores.size());
    std::array<int, 4> stars{};
    for (int score : results.winningScores) ++stars[size_t(level.honor(score))];
    const Band band = bandOf(level.wayPoint);
    const bool inBand = wins * 100 >= band.least * games && wins * 100 <= band.most * games;
    const bool starless = stars[0] && !level.isActivity(), stuck = results.reshuffles * 100 > results.moves;
    std::printf("%5d  wins %5.1f%% (%3d to %3d)  stars %4d %4d %4d  reshuffles %4.1f%%  %5.1f µs a move%s%s%s\n",
                int(level.wayPoint), 100. * wins / games, band.least, band.most, stars[1], stars[2], stars[3],
                100. * results.reshuffles / std::max(1, results.moves),
                results.inTheRules.count() / std::max(1, results.moves), inBand ? "" : "  OUT OF ITS BAND",
                starless ? "  WON WITHOUT A STAR" : "", stuck ? "  RESHUFFLES TOO OFTEN" : "");
    return inBand && !starless && !stuck;
}

// Finds the moves, time or score that put a level into its band. The bot doesn't care how many moves are left, so a
// single long game shows for every limit whether it would have been won.
void tuneLimit(const Level& given, int games) {
    Level level = given;
    constexpr int PLENTY = 60;
    const bool timed = !level.gateStep, byScore = level.mode == PVEPlayModelScore;
    if (byScore) level.passScore = std::numeric_limits<int>::max();
    else (timed ? level.gateTime : level.gateStep) = PLENTY * (timed ? Bot::SECONDS_A_MOVE : 1);
    std::vector<int> needs;
    for (int seed = 1; seed <= games; ++seed) {
        Bot bot(level, uint64_t(seed));
        int moves = 0;
        for (; bot.isPlaying(); bot.play(bot.choose()))
            moves = std::max(moves, timed ? bot.moves + 1 : level.gateStep - bot.game.stepsLeft() + 1);
        needs.push_back(byScore ? bot.game.PVEScore : bot.game.outcome == Outcome::Won ? moves : PLENTY + 1);
    }
    const int share = bandOf(level.wayPoint).middle();
    const int limit = byScore ? roundedDown(percentile(needs, 100 - share)) : percentile(needs, share);
    std::printf("%d %s %d\n", int(level.wayPoint),
                byScore ? "score"
                : timed ? "time"
                        : "steps",
                limit * (timed && !byScore ? Bot::SECONDS_A_MOVE : 1));
}

// Suggests the scores for the stars: every win gets one star, four wins in five get two, and every second win three.
void tuneStars(const Level& level, int games) {
    const std::vector<int> scores = playGames(level, games).winningScores;
    std::printf("%d stars %d %d %d\n", int(level.wayPoint),
                level.passScore ? level.passScore : roundedDown(percentile(scores, 0) / 2),
                roundedDown(percentile(scores, 20)), roundedDown(percentile(scores, 50)));
    std::printf("%d scores %d %d %d\n", int(level.wayPoint), roundedDown(percentile(scores, 5)),
                roundedDown(percentile(scores, 50)), roundedDown(percentile(scores, 99)));
}

void showGame(const Level& level, uint64_t seed) {
    Bot bot(level, seed);
    for (;;) {
        std::printf("%sscore %d", printArray(bot.game).c_str(), bot.game.PVEScore);
        for (const Target& target : bot.game.pCRecords)
            std::printf(", %d of %d × %d", target.Index, target.num, target.type);
        if (!bot.isPlaying()) break;
        const Lesson::Move move = bot.choose();
        const std::string what = move.booster ? "booster " + std::to_string(*move.booster) : "swap";
        std::printf("\n\nmove %d: %s %d %d\n", bot.moves + 1, what.c_str(), keyOf(move.a), keyOf(move.b));
        bot.play(move);
    }
    if (bot.game.outcome == Outcome::Won) std::printf("\nwon with %d stars\n", level.honor(bot.game.PVEScore));
    else std::printf("\nlost\n");
}

}  // namespace

int main(int count, char** arguments) {
    std::vector<const Level*> levels;
    std::optional<uint64_t> seed;
    int games = 1000;
    void (*tune)(const Level&, int) = nullptr;
    for (int i = 1; i < count; ++i) {
        const std::string word = arguments[i];
        if (word == "--seed" && i + 1 < count) seed = std::strtoull(arguments[++i], nullptr, 10);
        else if (word == "--games" && i + 1 < count) games = std::max(1, std::atoi(arguments[++i]));
        else if (word == "--tune") tune = tuneLimit;
        else if (word == "--stars") tune = tuneStars;
        else {
            const int64_t first = std::atoll(word.c_str()), last = std::atoll(word.c_str() + (word.find('-') + 1));
            if (!MapCondition(first)) return std::fprintf(stderr, "\"%s\" is no level.\n", word.c_str()), 2;
            for (const auto& [number, level] : puzzleLevels())
                if (number >= first && number <= last) levels.push_back(&level);
        }
    }
    if (levels.empty())
        for (const auto& [number, level] : puzzleLevels()) levels.push_back(&level);

    bool allFit = true;
    for (const Level* level : levels) {
        if (seed) showGame(*level, *seed);
        else if (tune) tune(*level, games);
        else allFit &= report(*level, games);
        std::fflush(stdout);
    }
    return allFit ? 0 : 1;
}
