// Plays every level at random, and checks what must hold after every action.
#include <gtest/gtest.h>

#include "puzzle/rules/cells.h"
#include "puzzle/rules/hints.h"
#include "puzzle/rules/level_text.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

namespace {

struct RandomAction {
    std::optional<Booster> booster;
    Cell a, b;

    RandomAction(const pCombat& game, Dice& dice) : a(dice.among(ALL_CELLS)), b(neighbours(a)[size_t(dice.below(4))]) {
        const int kind = dice.below(10);
        if (kind < 7) {
            const Hint swap = dice.among(possibleSwaps(game));
            a = swap.a, b = swap.b;
        } else if (kind < 9) {
            booster =
                dice.among(std::vector{pItemTypeFresh, pItemTypeHammer, pItemTypeHammer, pItemTypeBack, pItemTypeMagic,
                                       pItemTypeMagic, pItemTypeForeceChange, pItemTypePowerMagic, pItemTypeFunnel});
        }
    }
    Outcome on(pCombat& game) const { return booster ? game.use(*booster, a, b) : game.swap(a, b); }
};

void expectSoundSquares(const pCombat& game) {
    for (Cell cell : ALL_CELLS) {
        const Square& square = game[cell];
        const int value = square.piece.iconIndex;
        bool sound = square.piece ? !square.hasAny(HOLDS_NO_PIECE)
                                  : square.piece == Piece{} && !square.hasAny(RIDES) && !isFrozen(square);
        for (int both : {pTYPE_Element_UFO, pTYPE_JUMP_MONSTER3}) sound &= square.has(both) == (value == both);
        sound &= square.has(pTYPE_Element_Shell) == (square.piece.subType == pTYPE_Element_Shell);
        if (const Overlay* lock = square.find(pTYPE_Locked_Door); lock && lock->subType == DOOR_LOCK)
            sound &= square.piece && game[getRowCol(lock->pKey)].has(pTYPE_Locked_Door);
        EXPECT_TRUE(sound) << "cell " << keyOf(cell);
    }
}

void expectAtRest(const pCombat& game, bool swapped) {
    expectSoundSquares(game);
    EXPECT_FALSE(cellsInRuns(game));
    const std::vector<Hint> hints = FindOne(game);
    ASSERT_FALSE(hints.empty());
    pCombat copy = game;
    copy.beats = nullptr;
    if (swapped) EXPECT_FALSE(FillElements(copy, nullptr));
    EXPECT_NE(copy.swap(hints[0].a, hints[0].b), Outcome::Refused);
}

// Checks a wave, which is the list of changes that the match-3 rules report to the screen after one step. The list must
// be complete: a screen that only follows it must end with the same pieces as the rules.
void expectWaveExplainsTheBoard(const BoardState& before, const Wave& wave, const BoardState& after) {
    std::array<int, CELL_COUNT> values;
    for (Cell cell : ALL_CELLS) values[indexOf(cell)] = before.valueAt(cell);
    for (const SubsetAction& subset : wave.set)
        for (const CellAction& action : subset.list) {
            int& value = values[indexOf(action.cell)];
            if (action.eliminateType != PVEANIMATE_NONE)
                value = action.eliminateType == PVEANIMATE_ELIMINATE ? 0 : action.value;
            for (const Hit& hit : action.buff)
                if (hit.gone && hit.barrier.value == pTYPE_JUMP_MONSTER3) value = 0;
        }
    for (const Drop& drop : wave.downAction)
        if (!drop.path.isCreate)
            EXPECT_EQ(std::exchange(values[indexOf(drop.path.getLastOne())], 0), drop.piece.iconIndex);
    for (const Drop& drop : wave.downAction)
        if (!drop.istoy) EXPECT_EQ(std::exchange(values[indexOf(drop.path.pointAt(1))], drop.piece.iconIndex), 0);
    for (Cell cell : ALL_CELLS) EXPECT_EQ(values[indexOf(cell)], after.valueAt(cell)) << "cell " << keyOf(cell);
}

void expectBeatsTellAll(const BoardState& before, const std::vector<Beat>& beats, const pCombat& game) {
    const BoardState* shown = &before;
    for (const Beat& beat : beats) {
        EXPECT_EQ(beat.after.PVEScore - shown->PVEScore, pointsOf(beat.event)) << "event " << beat.event.index();
        if (auto* wave = std::get_if<Wave>(&beat.event)) expectWaveExplainsTheBoard(*shown, *wave, beat.after);
        shown = &beat.after;
    }
    EXPECT_EQ(shown->PVEScore, game.PVEScore);
    for (Cell cell : ALL_CELLS) EXPECT_TRUE((*shown)[cell].piece == game[cell].piece) << "cell " << keyOf(cell);
    for (size_t i = 0; i < game.pCRecords.size(); ++i) EXPECT_GE(game.pCRecords[i].Index, before.pCRecords[i].Index);
    EXPECT_LT(game.move.waves, 500);
}

void playAtRandom(const Level& level, uint64_t seed) {
    pCombat game(level, seed), unwatched(level, seed);
    std::vector<Beat> beats;
    game.beats = &beats;
    Dice dice{seed + 1};
    ASSERT_EQ(game.outcome, Outcome::Playing);
    expectAtRest(game, false);
    for (int turn = 0; turn < 40 && game.outcome == Outcome::Playing && !testing::Test::HasFailure(); ++turn) {
        const pCombat before = game;
        const RandomAction action(game, dice);
        beats.clear();
        const Outcome outcome = action.on(game);
        ASSERT_EQ(action.on(unwatched), outcome);
        ASSERT_TRUE(BoardState(game) == unwatched && game.dice == unwatched.dice);
        if (outcome == Outcome::Refused) {
            EXPECT_TRUE(BoardState(game) == before && game.dice == before.dice && beats.empty());
        } else if (action.booster == pItemTypeBack) {
            BoardState earlier = *before.timeBack;
            earlier.step = before.step;
            EXPECT_TRUE(earlier == beats.at(0).after);
        } else {
            expectBeatsTellAll(before, beats, game);
        }
        if (outcome == Outcome::RoadFull) EXPECT_EQ(game.relive(), unwatched.relive());
        if (outcome == Outcome::Playing) {
            EXPECT_EQ(game.step, before.step + !action.booster);
            expectAtRest(game, !action.booster);
        }
        if (testing::Test::HasFailure())
            ADD_FAILURE() << "seed " << seed << ", booster " << action.booster.value_or(Booster{}) << " at "
                          << keyOf(action.a) << " " << keyOf(action.b) << "\n"
                          << printArray(before) << "\n"
                          << printArray(game);
    }
}

}  // namespace

// --gtest_repeat with --gtest_shuffle plays other games each time.
TEST(PuzzleRandomPlay, KeepsTheBoardSoundOnEveryLevel) {
    const auto seed = uint64_t(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 0);
    for (const auto& [number, level] : puzzleLevels()) {
        SCOPED_TRACE("level " + std::to_string(number));
        playAtRandom(level, seed * 100000 + uint64_t(number));
        if (HasFailure()) return;
    }
}

}  // namespace puzzle
