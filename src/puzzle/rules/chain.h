// After the first wave of a move: cascades, the obstacles' rules in their fixed order, and the checks that end it.
#pragma once

#include "puzzle/rules/subsets.h"

namespace puzzle {

// What a rule of the chain says when it is done.
enum class Next {
    HandOn,
    Restart,  // it has caused a wave: the board settles, and the chain begins again
    Stop      // it has set the outcome
};

// For a rule that has changed the board: one wave of its runs; or failing that, with `settle`, a refill.
Next eliminateRuns(pCombat& combat);
Next settle(pCombat& combat);

// Plays what was found and all that follows from it, until the board is at rest.
Outcome enterEliminateAction(pCombat& combat, Detection& found);
// The end of every action: a reshuffle if no swap is left, the tips, or the bonus of a passed level.
Outcome checkMatrixbeforeEnd(pCombat& combat);

// Waves and the chain, until neither has anything left to do. False if a rule has stopped the level.
bool animationActionEnd(pCombat& combat);

// ---- bonus.cpp

// One wave of the specials that go off by themselves. False if there is none.
bool AutoEliminateElement(pCombat& combat);
// The specials go off; the moves that are left become stripes, and go off too.
void processEnjoyTime(pCombat& combat);

}  // namespace puzzle
