// The swaps that a board allows, and the reshuffle of one that allows none.
#pragma once

#include "puzzle/rules/combat.h"

namespace puzzle {

struct Hint {
    Cell a, b;
    Cells cells;  // what would match, where it stands now
    // A pair of specials (`EOEliminatType_5_SUPER`), or a run of five, four (`EOEliminatType_4_ROW`) or three.
    EliminationKind kind = EOEliminatType_3;
    int worth = 0;  // among runs of one length
};

// Every swap that would be accepted, once, in no order.
std::vector<Hint> possibleSwaps(const BoardState& board);
bool hasMove(const BoardState& board);
// What a swap brings in its first pass, above all towards the level's goals. `trial` is a copy of the game for it.
int worthOf(const Hint& swap, const pCombat& game, pCombat& trial);
// What an idle player is shown, the best first: one pair of specials, then the fives, fours and threes. Of runs of one
// length those come first that lead to the goal.
std::vector<Hint> FindOne(const pCombat& game);

// Gives every free piece another cell, so that no run stands and a swap is possible.
// False if it finds no such board; the pieces have stayed then.
bool resetArray(pCombat& combat, bool byBooster = false);

}  // namespace puzzle
