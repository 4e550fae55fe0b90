// Special pieces that go off by themselves: after a colour bomb has made them, and in the bonus time of a passed level.
#include "puzzle/rules/cells.h"
#include "puzzle/rules/chain.h"
#include "puzzle/rules/pass.h"

namespace puzzle {

namespace {

constexpr double FIRING_DELAY = 0.1;  // seconds from one special piece to the next that goes off

void fireAllSpecials(pCombat& combat) {
    combat.move.eliminateStep = 0;
    combat.move.automaticEliminating = true;
    animationActionEnd(combat);
}

// Turns one piece for each unused move into a stripe, a special piece that clears a row or column. Returns false if
// there are no unused moves, or no piece that could become a stripe.
bool gameEndstepsAward(pCombat& combat) {
    Cells free =
        combat.where([](const Square& at) { return isColour(runColour(at)) && !at.has(pType_Barrier_CNFill); });
    StepsAwarded award;
    for (; free && combat.stepsLeft() > 0; ++combat.step) {
        const Cell cell = award.cells.emplace_back(combat.dice.take(free));
        combat[cell].piece.makeSpecial(combat.drawStripe());
        combat.PVEScore += STEP_SCORE;
    }
    if (award.cells.empty()) return false;
    combat.tell(std::move(award));
    return true;
}

}  // namespace

bool AutoEliminateElement(pCombat& combat) {
    const bool oneByOne = combat.level->caculateType == ElimCalculateDefalut;
    const Cells specials = combat.where([&](const Square& at) {
        return isSpecial(at.piece.iconIndex) && CheckIsEliminateEliment(at) && !(oneByOne && isFrozen(at));
    });
    Detection found;
    // The special pieces go off from the top right corner down.
    for (int key = getValue(pMaxRow, pMaxCol), fired = 0; specials && key > 0 && !(oneByOne && fired); --key) {
        const Cell cell = getRowCol(key);
        if (specials.has(cell) && setOffSpecial(combat, found, cell, combat.valueAt(cell), false))
            found.cacheTable.back().delayerTime = FIRING_DELAY * fired++;
    }
    return !found.cacheTable.empty() && eliminateAllCryStalNodeInfos(combat, found, true);
}

void processEnjoyTime(pCombat& combat) {
    combat.tell(Passed{});
    do fireAllSpecials(combat);
    while (gameEndstepsAward(combat));
}

}  // namespace puzzle
