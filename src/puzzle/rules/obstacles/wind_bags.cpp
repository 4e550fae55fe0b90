// A full wind bag sends gusts to the most valuable cells. Each gust clears the 3 × 3 block around its target.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

constexpr int BLOWING = -1;

bool isPrized(const Square& square) {
    const Piece& piece = square.piece;
    return piece.tempItem || piece.subType == pTYPE_Element_Ball_Step || isSpecial(piece.iconIndex);
}

bool isObstacle(const Square& square) {
    const Piece& piece = square.piece;
    return piece.subType == pTYPE_Element_Bomb_Barrier || (piece.subType == pTYPE_Element_Shell && !piece.subState) ||
           piece.isDisguise || CheckIsCrystal(piece.iconIndex) ||
           square.hasAny(kinds(pTYPE_Element_Poison, pBuffer_TYPE_Freeze, pBuffer_TYPE_IceCube, pTYPE_JUMP_MONSTER3) |
                         JUMPERS);
}

// Returns the last cell whose obstacle of this kind has more layers than the one in the drawn cell. Returns the drawn
// cell if there is none.
Cell thickerThan(const BoardState& board, Cell drawn, int kind, Cells free) {
    Cell chosen = drawn;
    for (Cell cell : board.cellsWith(kind) & free)
        if (board[cell].find(kind)->layersLeft() > board[drawn].find(kind)->layersLeft()) chosen = cell;
    return chosen;
}

// Draws an obstacle as a gust's target. A thicker rock replaces a drawn rock, a stronger monster a drawn jumper.
Cell drawObstacle(pCombat& combat, Cells obstacles) {
    const Cell drawn = combat.dice.among(obstacles);
    if (combat[drawn].has(pBuffer_TYPE_IceCube)) return thickerThan(combat, drawn, pBuffer_TYPE_IceCube, obstacles);
    if (combat[drawn].hasAny(JUMPERS))
        for (int stronger : {pTYPE_JUMP_MONSTER3, pTYPE_JUMP_MONSTER2})
            if (const Cells monsters = combat.cellsWith(stronger) & obstacles; monsters && !combat[drawn].has(stronger))
                return combat.dice.among(monsters);
    return drawn;
}

std::optional<Cell> drawGustTarget(pCombat& combat, Cells free) {
    if (const Cells prized = combat.where(isPrized, free)) return combat.dice.among(prized);
    if (const Cells obstacles = combat.where(isObstacle, free)) return drawObstacle(combat, obstacles);
    if (const Cells desert = combat.cellsWith(pTYPE_Element_Reclaim) & free)
        return thickerThan(combat, combat.dice.among(desert), pTYPE_Element_Reclaim, desert);
    if (const Cells plain = combat.where(isPlainColour, free)) return combat.dice.among(plain);
    return std::nullopt;
}

}  // namespace

// Lets full wind bags blow. It runs on boards without wind bags, too, because it also refills the cells that earlier
// rules have emptied.
Next processWindBag(pCombat& combat) {
    const Cells bags = combat.cellsWith(pTYPE_WindBag);
    Detection found;
    Cells free = ALL_CELLS;
    for (Cell cell : bags) {
        Overlay& bag = *combat[cell].find(pTYPE_WindBag);
        if (combat.PassCondition || bag.eliminateIndex <= 0 || bag.layersLeft() > 0) continue;
        bag.eliminateIndex = BLOWING;
        Cells targets;
        for (std::optional<Cell> target; targets.count() < bag.count && (target = drawGustTarget(combat, free));) {
            targets.add(*target);
            free.remove(*target);
            for (Cell near : around(*target)) getOneElements(combat, found, near, true);
        }
        if (targets) combat.tell(WindBlew{cell, targets}, (free | targets) != ALL_CELLS);
    }
    if (eliminateAllCryStalNodeInfos(combat, found)) return Next::Restart;
    // Wind bags count hits again only now, so that none fills itself with its own gusts.
    for (Cell cell : bags)
        if (Overlay& bag = *combat[cell].find(pTYPE_WindBag); bag.eliminateIndex == BLOWING) {
            bag.eliminateIndex = 0;
            combat.tell(Counted{pTYPE_WindBag}, true);
        }
    return Next::HandOn;
}

}  // namespace puzzle
