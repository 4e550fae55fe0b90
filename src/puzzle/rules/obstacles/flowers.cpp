// Shells open and close with every move. Man-eating flowers mark a special piece, and eat it some moves later.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

// Chooses the special piece that a man-eating flower marks: a colour bomb before a bend before a stripe, then the
// leftmost and lowest.
std::optional<Cell> choosePrey(const BoardState& board) {
    std::optional<Cell> best;
    auto appeal = [&](Cell cell) { return std::pair{rankOf(board.valueAt(cell)), -cell.col}; };
    for (Cell cell : board.where(
             [](const Square& at) { return isSpecial(at.piece.iconIndex) && isExposed(at) && !at.piece.flower; }))
        if (!best || appeal(cell) > appeal(*best)) best = cell;
    return best;
}

}  // namespace

Next processShell(pCombat& combat) {
    ShellsFlipped flipped;
    for (Cell cell : combat.piecesOf(pTYPE_Element_Shell)) {
        int8_t& closed = combat[cell].piece.subState;
        closed = !closed;
        (closed ? flipped.closed : flipped.opened).add(cell);
    }
    combat.tell(flipped);
    return eliminateRuns(combat);
}

// Lets the man-eating flowers mark, count down and eat. A flower marks a new special piece if no piece carries its
// mark.
Next processShell2(pCombat& combat) {
    FlowersMarked marked;
    FlowersAte ate;
    bool counted = false;
    for (Cell flower : combat.cellsWith(pTYPE_Element_Shell2)) {
        if (const Cells prey = combat.where([&](const Square& at) { return at.piece.flower == keyOf(flower); })) {
            Square& square = combat[*prey];
            if (square.piece.flowerSteps > 1) --square.piece.flowerSteps, counted = true;
            else if (isExposed(square)) ate.shifts.push_back({flower, *prey});
        } else if (const std::optional<Cell> chosen = choosePrey(combat)) {
            combat[*chosen].piece.flower = int8_t(keyOf(flower));
            combat[*chosen].piece.flowerSteps = combat[flower].find(pTYPE_Element_Shell2)->cd;
            marked.shifts.push_back({flower, *chosen});
        }
    }
    if (!marked.shifts.empty()) combat.tell(std::move(marked));
    else if (counted) combat.tell(Counted{pTYPE_Element_Shell2}, true);
    if (ate.shifts.empty()) return Next::HandOn;
    for (const Shift& bite : ate.shifts) combat.removePiece(bite.to);
    combat.tell(std::move(ate));
    return settle(combat);
}

}  // namespace puzzle
