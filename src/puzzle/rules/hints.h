// The swaps that a board allows, and the reshuffle of one that allows none.
#pragma once

#include "puzzle/rules/combat.h"

namespace puzzle {

struct Hint {
    Cell a, b;
    Cells cells;  // what would match, where it stands now
    // A pair of specials (`EOEliminatType_5_SUPER`), or a run of five, four (`EOEliminatType_4_ROW`) or three.
    EliminationKind kind = EOEliminatType_3;
};

// Every swap that would be accepted, once, in no order.
std::vector<Hint> possibleSwaps(const BoardState& board);
bool hasMove(const BoardState& board);
// What an idle player is shown, the best first: one pair of specials, then the fives, fours and threes.
std::vector<Hint> FindOne(const BoardState& board);

// Gives every free piece another cell, so that no run stands and a swap is possible.
// False if it finds no such board; the pieces have stayed then.
bool resetArray(pCombat& combat, bool byBooster = false);

}  // namespace puzzle
