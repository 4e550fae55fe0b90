// Finds the swaps that are possible on a board, and reshuffles a board that has none.
#pragma once

#include "puzzle/rules/combat.h"

namespace puzzle {

struct Hint {
    Cell a, b;
    Cells cells;  // the pieces that would match, in their present cells
    // The match that the suggested swap makes: a pair of special pieces (`EOEliminatType_5_SUPER`), or a run of five,
    // four (`EOEliminatType_4_ROW`) or three.
    EliminationKind kind = EOEliminatType_3;
    int worth = 0;  // how much the swap is worth; sorts hints of the same kind
};

// All swaps that the game would accept, each once, in no particular order.
std::vector<Hint> possibleSwaps(const BoardState& board);
bool hasMove(const BoardState& board);
// Rates a swap by the eliminations that it causes directly. Progress towards the level's goals counts most. `trial` is
// a copy of the game on which the swap is tried.
int worthOf(const Hint& swap, const pCombat& game, pCombat& trial);
// The hints for an idle player, the best first: one pair of special pieces at most, then runs of five, four and three.
// Among runs of the same length, those that help most with the goals come first.
std::vector<Hint> FindOne(const pCombat& game);

// Reshuffles the board: each free piece moves to another cell, so that there is no run but a possible swap. Returns
// false, and leaves the board as it was, if no such arrangement is found.
bool resetArray(pCombat& combat, bool byBooster = false);

}  // namespace puzzle
