#include "puzzle/rules/bot.h"

#include "puzzle/rules/pass.h"

namespace puzzle {

namespace {

constexpr int WORTH_OF_PROGRESS = 10, WORTH_OF_A_SPECIAL = 5;

const Lesson* lessonOf(const Level& level) {
    auto found = puzzleLessons().find(level.wayPoint);
    return found == puzzleLessons().end() ? nullptr : &found->second;
}

// Steps that no target counts yet: a layer, a newly lit light, a cell under a toy.
int stepsOnTheWay(const pCombat& before, const Pass& pass) {
    int steps = 0;
    for (const Hit& hit : pass.hits) {
        const int kind = hit.barrier.value, target = before.targetOf(kind);
        if (kind == pTYPE_Element_Light) steps += !before[hit.cell].find(kind)->state;
        else steps += hit.target == NO_TARGET && target != NO_TARGET && before.pCRecords[size_t(target)].missing();
    }
    if (before.level->mode == PVEPlayModelToy)
        for (Cell toy : before.toys()) steps += (pass.cleared & area({1, toy.col}, toy)).count();
    return steps;
}

}  // namespace

Bot::Bot(const Level& level, uint64_t seed)
    : lesson(lessonOf(level)), game(level, seed, lesson ? &lesson->script : nullptr), trial(game), ties{~seed} {}

int Bot::worthOf(const Hint& swap) {
    static_cast<BoardState&>(trial) = game;
    trial.move = {};
    trial.changeElement(swap.a, swap.b);
    Detection found;
    EliminateElementChange(trial, found, swap.a, swap.b);
    // Where the goal asks for a colour bomb and a stripe, it doesn't spend the bomb on a plain piece.
    if (found.cacheTable[0].eoeType == EOEliminatType_5_SUPER && game.targetOf(pTYPE_EOEliminatType4T5) != NO_TARGET)
        return 0;
    const Pass pass(trial, found);
    int steps = stepsOnTheWay(game, pass);
    for (size_t i = 0; i < game.pCRecords.size(); ++i)
        steps += game.pCRecords[i].missing() - trial.pCRecords[i].missing();
    return WORTH_OF_PROGRESS * steps + WORTH_OF_A_SPECIAL * pass.generated.count() + pass.cleared.count();
}

Lesson::Move Bot::choose() {
    if (lesson && size_t(moves) < lesson->moves.size()) return lesson->moves[size_t(moves)];
    Lesson::Move chosen;
    int best = -1, equals = 0;
    for (const Hint& swap : possibleSwaps(game)) {
        const int worth = worthOf(swap);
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
