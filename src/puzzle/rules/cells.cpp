#include "puzzle/rules/cells.h"

namespace puzzle {

// A fence belongs to the cell on its right, or to the one above it.
bool fenceBetween(const BoardState& board, Cell a, Cell b) {
    if (a.row == b.row) return board[a.col > b.col ? a : b].hasAny(LEFT_FENCES);
    return board[a.row > b.row ? a : b].hasAny(DOWN_FENCES);
}

bool canSwapCells(const BoardState& board, Cell a, Cell b) {
    return checkBound(a) && checkBound(b) && std::abs(a.row - b.row) + std::abs(a.col - b.col) == 1 &&
           isMovable(board[a]) && isMovable(board[b]) && !fenceBetween(board, a, b);
}

bool canSlide(const BoardState& board, Cell from, Cell to) {
    auto openThrough = [&](Cell corner) {
        return !fenceBetween(board, from, corner) && !fenceBetween(board, corner, to);
    };
    return openThrough({from.row, to.col}) || openThrough({to.row, from.col});
}

}  // namespace puzzle
