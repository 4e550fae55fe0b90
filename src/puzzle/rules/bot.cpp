#include "puzzle/rules/bot.h"

namespace puzzle {

namespace {

const Lesson* lessonOf(const Level& level) {
    auto found = puzzleLessons().find(level.wayPoint);
    return found == puzzleLessons().end() ? nullptr : &found->second;
}

}  // namespace

Bot::Bot(const Level& level, uint64_t seed)
    : lesson(lessonOf(level)), game(level, seed, lesson ? &lesson->script : nullptr), trial(game), ties{~seed} {}

Lesson::Move Bot::choose() {
    if (lesson && size_t(moves) < lesson->moves.size()) return lesson->moves[size_t(moves)];
    Lesson::Move chosen;
    int best = -1, equals = 0;
    for (const Hint& swap : possibleSwaps(game)) {
        const int worth = worthOf(swap, game, trial);
        if (worth > best) best = worth, equals = 0;
        if (worth == best && ties.below(++equals) == 0) chosen = {std::nullopt, swap.a, swap.b};
    }
    return chosen;
}

void Bot::play(const Lesson::Move& move) {
    if ((move.booster ? game.use(*move.booster, move.a, move.b) : game.swap(move.a, move.b)) == Outcome::Refused)
        throw std::logic_error("level " + std::to_string(game.level->wayPoint) + " refuses move " +
                               std::to_string(moves + 1));
    ++moves;
    if (!game.gateStep && moves * SECONDS_A_MOVE >= game.level->gateTime) game.timeUp();
    if (!isPlaying()) game.giveUp();
}

bool Bot::playToTheEnd() {
    while (isPlaying()) play(choose());
    return game.outcome == Outcome::Won;
}

}  // namespace puzzle
