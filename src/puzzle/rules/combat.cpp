// Handles the moves and the end of a match-3 level: swapping two pieces, running out of time, going on after monsters
// have filled the road, and giving up.
#include "puzzle/rules/combat.h"

#include "puzzle/rules/cells.h"
#include "puzzle/rules/chain.h"
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

// Draws with the SplitMix64 generator.
int Dice::below(int count) {
    uint64_t bits = state += 0x9e3779b97f4a7c15;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    return int(((bits ^ bits >> 31) >> 32) * uint64_t(count) >> 32);
}

Cell Dice::among(Cells cells) {
    for (int skipped = below(cells.count()); skipped > 0; --skipped) ++cells;
    return *cells;
}

Cell Dice::take(Cells& cells) {
    const Cell cell = among(cells);
    cells.remove(cell);
    return cell;
}

Cells Dice::some(Cells cells, int count) {
    Cells drawn;
    while (cells && drawn.count() < count) drawn.add(take(cells));
    return drawn;
}

bool EliminateElementChange(pCombat& combat, Detection& found, Cell a, Cell b) {
    if (!isSpecialPair(combat.valueAt(a), combat.valueAt(b))) return findRunsAt(combat, a, b, found);
    findSpecialPair(combat, found, a, b);
    return true;
}

Outcome pCombat::swap(Cell a, Cell b) {
    if (outcome != Outcome::Playing || !canSwapCells(*this, a, b)) return Outcome::Refused;
    auto before = std::make_shared<const BoardState>(*this);
    const Move lastMove = std::exchange(move, {});
    changeElement(a, b);
    Detection found;
    if (!EliminateElementChange(*this, found, a, b)) {
        BoardState::operator=(*before);
        move = lastMove;
        return Outcome::Refused;
    }
    timeBack = std::move(before);
    lineRests = false;
    ++step;
    ++toystep;
    if (swallowStep >= 0) ++swallowStep;
    tell(Swapped{a, b});
    return enterEliminateAction(*this, found);
}

Outcome pCombat::timeUp() {
    if (outcome != Outcome::Playing || gateStep) return Outcome::Refused;
    PassCondition = level->mode == PVEPlayModelScore && PVEScore >= level->passScore;
    if (PassCondition) return checkMatrixbeforeEnd(*this);
    tell(Tip{PVE_TIP_FAIL, pGAMETYPE_TIME});
    return outcome = Outcome::OutOfMoves;
}

Outcome pCombat::relive() {
    if (outcome != Outcome::RoadFull) return Outcome::Refused;
    ReliveOnce(*this);
    Detection none;
    enterEliminateAction(*this, none);
    timeBack = std::make_shared<const BoardState>(*this);  // an undo doesn't bring the monsters back
    return outcome;
}

Outcome pCombat::giveUp() {
    // An activity's score counts even if the player gives up.
    if (outcome == Outcome::RoadFull) return outcome = Outcome::Won;
    if (outcome != Outcome::OutOfMoves) return Outcome::Refused;
    return endUnfinished(*this);
}

}  // namespace puzzle
