// Applies boosters to the board, including those chosen before a level. None of them counts as a move.
#include "puzzle/rules/cells.h"
#include "puzzle/rules/chain.h"
#include "puzzle/rules/hints.h"
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

constexpr int BOOSTER_STEPS = 5, PROP_STEPS = 3;

void recordCurrentStepInfo(pCombat& combat) { combat.timeBack = std::make_shared<const BoardState>(combat); }

Outcome eliminateByBooster(pCombat& combat, Detection& found) {
    combat.move = {.usingItemEliminate = true};
    return enterEliminateAction(combat, found);
}

Outcome hitOneCell(pCombat& combat, Cell cell) {
    Detection found;
    getOneElements(combat, found, cell);
    return eliminateByBooster(combat, found);
}

Outcome addSteps(pCombat& combat, Booster booster, int steps) {
    if (combat.gateStep) {
        combat.gateStep += steps;
        if (combat.timeBack) {  // an undo doesn't take back moves that were paid for
            auto earlier = std::make_shared<BoardState>(*combat.timeBack);
            earlier->gateStep += steps;
            combat.timeBack = std::move(earlier);
        }
        combat.lastAddStepTips = false;  // the tip about buying moves may be needed again
    }
    combat.tell(BoosterUsed{booster});
    return combat.outcome = Outcome::Playing;
}

Outcome useItemTimeBack(pCombat& combat) {
    const int step = combat.step;
    static_cast<BoardState&>(combat) = *std::exchange(combat.timeBack, nullptr);
    combat.step = step;
    combat.tell(BoosterUsed{pItemTypeBack});
    return checkMatrixbeforeEnd(combat);
}

Outcome useMagic(pCombat& combat, Cell cell) {
    combat[cell].piece.makeSpecial(combat.drawStripe());
    combat.tell(BoosterUsed{pItemTypeMagic, {cell}});
    return combat[cell].has(pTYPE_Locked_Door) ? hitOneCell(combat, cell) : checkMatrixbeforeEnd(combat);
}

Outcome useMagicProp(pCombat& combat) {
    BoosterUsed used{pPropMagic};
    Cells plain = combat.where([](const Square& at) { return isBare(at) && isColour(at.piece.iconIndex); });
    while (plain && used.cells.size() < 2) {
        const Cell cell = used.cells.emplace_back(combat.dice.take(plain));
        // The piece becomes a special piece that clears a row, a column or the 3 × 3 block around it.
        combat[cell].piece.makeSpecial(TYPE_ELEMINATE_4_ROW * (1 + combat.dice.below(3)));
    }
    recordCurrentStepInfo(combat);
    combat.tell(std::move(used));
    return combat.outcome;
}

// Turns the 3 × 3 block around a cell into special pieces, and sets them off. Those in the middle and the corners clear
// their columns, the other four their rows.
Outcome usePowerMagic(pCombat& combat, Cell centre) {
    constexpr std::array<std::pair<int, int>, 9> ROUND{
        {{0, 0}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}}};
    recordCurrentStepInfo(combat);
    BoosterUsed used{pItemTypePowerMagic};
    for (auto [rows, cols] : ROUND) {
        const Cell cell = shifted(centre, rows, cols);
        if (!checkBound(cell)) continue;
        Square& square = combat[cell];
        // The removed sand counts as collected, or a level that asks for all its sand could no longer be won.
        if (isFrozen(square)) {
            square.erase(pBuffer_TYPE_Freeze);
            pveRecorElementZ(combat, pBuffer_TYPE_Freeze);
            processElementNone(combat, cell);
        }
        if (cell == centre ? square.has(pTYPE_Locked_Door) : !isBare(square) || !isColour(runColour(square))) continue;
        square.piece.makeSpecial((rows + cols) % 2 ? TYPE_ELEMINATE_4_ROW : TYPE_ELEMINATE_4_COL);
        used.cells.push_back(cell);
    }
    combat.tell(used);
    Detection found;
    for (Cell cell : used.cells) setOffSpecial(combat, found, cell, combat.valueAt(cell), false);
    if (combat[centre].has(pTYPE_Locked_Door)) getOneElements(combat, found, centre);
    return eliminateByBooster(combat, found);
}

Outcome forceSwap(pCombat& combat, Cell a, Cell b) {
    const BoardState before = combat;
    combat.changeElement(a, b);
    if (combat == before) return Outcome::Refused;  // two equal pieces, for which the booster would be wasted
    combat.tell(Swapped{a, b, true});
    Detection found;
    if (EliminateElement(combat, found) || CheckIsToyCanCollect(combat, a) || CheckIsToyCanCollect(combat, b))
        return eliminateByBooster(combat, found);
    return checkMatrixbeforeEnd(combat);
}

}  // namespace

bool pCombat::pveCheckItemCanUse(Cell cell, Booster booster) const {
    if (!checkBound(cell)) return false;
    const Square& square = (*this)[cell];
    const Piece& piece = square.piece;
    if (const Overlay* door = square.find(pTYPE_Locked_Door)) {
        if (booster == pItemTypeMagic) return isColour(piece.iconIndex);
        return door->subType == DOOR_LOCK || locksOf(*this, cell);
    }
    if (piece.tempItem || CheckIsToy(piece.iconIndex) || square.has(pTYPE_Element_Shell)) return false;
    switch (booster) {
        case pItemTypeHammer:
            if (piece) return true;
            return square.hasAny(HIT_BY_BLASTS & ~bitOf(pTYPE_Element_Clouds)) ||
                   (square.has(pTYPE_Element_Reclaim) && checkCanbeFilled(square));
        case pItemTypeMagic:
            return !piece.subType && isColour(piece.iconIndex);
        case pItemTypePowerMagic:
            return !piece.subType && isColour(colourOf(piece.iconIndex));
        default:
            return false;
    }
}

Outcome pCombat::use(Booster booster, Cell a, Cell b) {
    const bool extends = booster == pItemTypeAddStep || (booster == pItemTypeFunnel && !gateStep);
    if (outcome != Outcome::Playing && !(outcome == Outcome::OutOfMoves && extends)) return Outcome::Refused;
    switch (booster) {
        case pItemTypeAddStep:
        case pItemTypeFunnel:
            return extends ? addSteps(*this, booster, BOOSTER_STEPS) : Outcome::Refused;
        case pPropSteps:
        case pPropTime:
            return addSteps(*this, booster, booster == pPropSteps ? PROP_STEPS : 0);
        case pPropMagic:
            return useMagicProp(*this);
        case pItemTypeBack:
            // Before the first move the stored board equals the present one, so an undo has nothing to take back.
            return ItemTypeBackFlag() && *timeBack != *this ? useItemTimeBack(*this) : Outcome::Refused;
        case pItemTypeFresh: {
            const Dice before = dice;
            if (resetArray(*this, true)) return outcome;
            dice = before;
            return Outcome::Refused;
        }
        case pItemTypeForeceChange:
            return canSwapCells(*this, a, b) ? forceSwap(*this, a, b) : Outcome::Refused;
        case pItemTypeHammer:
            if (!pveCheckItemCanUse(a, booster)) return Outcome::Refused;
            recordCurrentStepInfo(*this);
            tell(BoosterUsed{booster, {a}});
            return hitOneCell(*this, a);
        case pItemTypeMagic:
            return pveCheckItemCanUse(a, booster) ? useMagic(*this, a) : Outcome::Refused;
        case pItemTypePowerMagic:
            return pveCheckItemCanUse(a, booster) ? usePowerMagic(*this, a) : Outcome::Refused;
        case pItemTypeEnergyBomb: {
            tell(BoosterUsed{booster});
            Detection found;
            clearScreen5T5(*this, found);
            return eliminateByBooster(*this, found);
        }
    }
    return Outcome::Refused;
}

}  // namespace puzzle
