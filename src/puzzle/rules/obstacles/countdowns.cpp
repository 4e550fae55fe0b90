// Pieces with a countdown of moves. At its end a step ball, which would have given extra moves, is lost, and a bomb
// explodes.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

// Counts all pieces of a kind down by one. Returns those that showed 1 already: their time is over.
Cells countDown(pCombat& combat, Kind kind) {
    Cells due;
    bool counted = false;
    for (Cell cell : combat.piecesOf(kind)) {
        int8_t& left = combat[cell].piece.subStep;
        if (left > 1) --left, counted = true;
        else if (left != Piece::NO_COUNTDOWN) due.add(cell);
    }
    if (counted) combat.tell(Counted{kind}, true);
    return due;
}

}  // namespace

Next processBallStepInfo(pCombat& combat) {
    Detection found;
    for (Cell cell : countDown(combat, pTYPE_Element_Ball_Step)) {
        if (combat[cell].hasAny(JUMPERS)) continue;  // a step ball waits until the jumper on it has gone
        combat[cell].piece.subStep = 0;
        getOneElements(combat, found, cell);
    }
    return !found.cacheTable.empty() && eliminateAllCryStalNodeInfos(combat, found) ? Next::Restart : Next::HandOn;
}

Next processBombBarrierInfo(pCombat& combat) {
    BombsExploded blast{countDown(combat, pTYPE_Element_Bomb_Barrier)};
    for (Cell cell : blast.bombs) {
        const Piece bomb = std::exchange(combat[cell].piece, pieceOf(combat.valueAt(cell)));
        int laid = 0;
        for (Cell near : around(cell) - blast.covered) {
            Square& square = combat[near];
            if (laid > bomb.subTypeCount) break;
            if ((near != cell && blast.bombs.has(near)) || !isExposed(square)) continue;
            square.piece = pieceOf(square.piece.iconIndex);
            square.erase(pTYPE_Element_Shell);
            combat.cover(near, bomb.barrierType);
            blast.covered.add(near);
            ++laid;
        }
    }
    if (blast.bombs) combat.tell(blast);
    return Next::HandOn;
}

}  // namespace puzzle
