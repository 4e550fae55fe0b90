// A cage that has taken its hits lets its animals out: they take the places of pieces of other colours.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

constexpr int CAGE_HITS = 3;  // the hits that a cage needs for each release after the first one

Next processReScure(pCombat& combat) {
    Cells taken;
    for (Cell cell : combat.cellsWith(pTYPE_Element_ReScure)) {
        Overlay& cage = *combat[cell].find(pTYPE_Element_ReScure);
        if (cage.layersLeft() > 0) continue;
        cage.eliminateIndex = 0;
        cage.eliminateNum = CAGE_HITS;
        auto isOther = [&](const Square& at) {
            return isEasyPrey(at) && !at.piece.isDisguise && at.piece.iconIndex != cage.subType;
        };
        const Cells freed = combat.dice.some(combat.where(isOther, ALL_CELLS - taken), cage.count);
        for (Cell place : freed) combat[place].piece.iconIndex = cage.subType;
        combat.tell(CageReleased{cell, freed}, bool(taken));
        taken = taken | freed;
    }
    return taken ? eliminateRuns(combat) : Next::HandOn;
}

}  // namespace puzzle
