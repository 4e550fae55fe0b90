// What the rules and the touch ask about a cell: whether its piece can match, move or fall.
#pragma once

#include "puzzle/rules/board.h"

namespace puzzle {

// Its piece can take part in an elimination. A frozen one can: the sand then takes the hit.
inline bool CheckIsEliminateEliment(const Square& square) {
    return square.piece && square.piece.iconIndex <= TYPE_ELEMINATE_5 && !square.piece.subState &&
           !square.hasAny(BLOCKS_RUN);
}
inline bool isFrozen(const Square& square) { return square.has(pBuffer_TYPE_Freeze); }
// An elimination would take its piece.
inline bool isExposed(const Square& square) { return CheckIsEliminateEliment(square) && !isFrozen(square); }
// It can be eliminated, and is no ball, bomb, shell, rabbit, road piece or box.
inline bool isBare(const Square& square) {
    return CheckIsEliminateEliment(square) && !square.piece.subType && !square.piece.tempItem;
}
// A bare colour or mushroom without sand: what storms, cages and swallow monsters pick from.
inline bool isEasyPrey(const Square& square) {
    return isBare(square) && CheckIs3Elements(square.piece.iconIndex) && !isFrozen(square);
}
// A piece of no sub-kind that nothing covers; specials and boxes too.
inline bool checkIsNormalElement(const Square& square) {
    return CheckIsEliminateEliment(square) && !square.piece.subType && !square.hasAny(COVERS);
}
inline bool isPlainColour(const Square& square) {
    return checkIsNormalElement(square) && !square.piece.tempItem && isColour(square.piece.iconIndex);
}
// What a run through this cell is made of; 0 where none can pass.
inline int runColour(const Square& square) {
    return CheckIsEliminateEliment(square) ? colourOf(square.piece.iconIndex) : 0;
}

inline bool barrierNotRemove(const Square& square) { return square.hasAny(PINS); }
// A finger can pick it up.
inline bool isMovable(const Square& square) { return square.piece && !barrierNotRemove(square); }
inline bool checkCanbeFilled(const Square& square) { return !square.piece && !square.hasAny(BLOCKS_FILL); }

// Between two cells side by side.
bool fenceBetween(const BoardState& board, Cell a, Cell b);
// Neighbours, both movable, without a fence between them. Whether the swap makes a run is another question.
bool canSwapCells(const BoardState& board, Cell a, Cell b);
// A piece can slide from a cell into one diagonally below, unless fences cut both ways round the corner.
bool canSlide(const BoardState& board, Cell from, Cell to);

}  // namespace puzzle
