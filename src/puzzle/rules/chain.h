// Carries out everything that follows the first eliminations of a move: cascades, the obstacles' rules in a fixed
// order, and the move's end.
#pragma once

#include "puzzle/rules/subsets.h"

namespace puzzle {

// The result of an obstacle's rule.
enum class Next {
    HandOn,
    Restart,  // the rule has caused eliminations or a refill: the chain begins again
    Stop      // the rule has set the level's outcome: nothing else follows
};

// `eliminateRuns` eliminates the runs on the board after an obstacle's rule has changed it. `settle` also refills the
// board if there are no runs.
Next eliminateRuns(pCombat& combat);
Next settle(pCombat& combat);

// Carries out the eliminations in `found` and all that follows from them, until the board is at rest.
Outcome enterEliminateAction(pCombat& combat, Detection& found);
// Ends a move or the use of a booster: starts the bonus time of a passed level, or else reshuffles a board without
// possible swaps and shows tips.
Outcome checkMatrixbeforeEnd(pCombat& combat);
// Ends a level that can't go on. A level of the map is lost. An activity is won, because its score always counts.
Outcome endUnfinished(pCombat& combat);

// Repeats cascades and the obstacles' rules until nothing is left to do. False if a rule has stopped the level.
bool animationActionEnd(pCombat& combat);

// ---- Special pieces that go off by themselves (bonus.cpp)

// Sets off the special pieces that go off by themselves next. Returns false if there are none.
bool AutoEliminateElement(pCombat& combat);
// Plays the bonus time of a passed level: all special pieces go off. Then each unused move turns a piece into another
// one, which goes off too.
void processEnjoyTime(pCombat& combat);

}  // namespace puzzle
