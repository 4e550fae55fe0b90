// After a move that has destroyed no poison, a poison or a frog takes one piece beside it.
#include "puzzle/rules/obstacles/obstacles.h"

namespace puzzle {

namespace {

// Chooses the piece that the poison takes, and the source beside it. Pieces of the lowest rank are taken first. A piece
// beside two sources has twice the chance.
std::optional<Shift> getReadyToPoision(pCombat& combat, int source) {
    std::vector<Shift> commonest;
    int lowest = std::numeric_limits<int>::max();
    for (Cell from : combat.cellsWith(source))
        for (Cell to : neighbours(from)) {
            if (!checkBound(to) || !checkIsNormalElement(combat[to]) || combat[to].piece.tempItem) continue;
            const int rank = rankOf(combat.valueAt(to));
            if (rank < lowest) commonest.clear(), lowest = rank;
            if (rank == lowest) commonest.push_back({from, to});
        }
    return commonest.empty() ? std::nullopt : std::optional(combat.dice.among(commonest));
}

}  // namespace

Next processPoisonFrog(pCombat& combat) {
    if (combat.move.poisonHit) return Next::HandOn;
    const auto poison = getReadyToPoision(combat, pTYPE_Element_Poison),
               frog = getReadyToPoision(combat, pTYPE_Element_PosionFrog);
    if (!poison && !frog) return Next::HandOn;
    const bool byFrog = frog && (!poison || CheckIs3Elements(combat.valueAt(frog->to)));
    const Shift spread = byFrog ? *frog : *poison;
    combat.cover(spread.to, pTYPE_Element_Poison);
    combat.tell(PoisonSpread{spread, byFrog});
    return Next::HandOn;
}

}  // namespace puzzle
