// Questions about single cells, asked by the rules and the touch handling: can the cell's piece match, move or fall?
#pragma once

#include "puzzle/rules/board.h"

namespace puzzle {

// True if the cell's piece can take part in an elimination. So can a piece under sand: then the sand takes the hit.
inline bool CheckIsEliminateEliment(const Square& square) {
    return square.piece && square.piece.iconIndex <= TYPE_ELEMINATE_5 && !square.piece.subState &&
           !square.hasAny(BLOCKS_RUN);
}
inline bool isFrozen(const Square& square) { return square.has(pBuffer_TYPE_Freeze); }
// True if an elimination would remove the cell's piece.
inline bool isExposed(const Square& square) { return CheckIsEliminateEliment(square) && !isFrozen(square); }
// True for a piece that can be eliminated and is no step ball, bomb, shell, rabbit, road piece or box.
inline bool isBare(const Square& square) {
    return CheckIsEliminateEliment(square) && !square.piece.subType && !square.piece.tempItem;
}
// True for a plain piece (a colour or a mushroom) without sand. Storms, cages and swallow monsters choose among these.
inline bool isEasyPrey(const Square& square) {
    return isBare(square) && CheckIs3Elements(square.piece.iconIndex) && !isFrozen(square);
}
// True for a plain piece, special piece or box that nothing covers. False for step balls, bombs, rabbits and the like.
inline bool checkIsNormalElement(const Square& square) {
    return CheckIsEliminateEliment(square) && !square.piece.subType && !square.hasAny(COVERS);
}
inline bool isPlainColour(const Square& square) {
    return checkIsNormalElement(square) && !square.piece.tempItem && isColour(square.piece.iconIndex);
}
// Returns the colour or mushroom by which the cell's piece matches its neighbours; 0 if it can't match any.
inline int runColour(const Square& square) {
    return CheckIsEliminateEliment(square) ? colourOf(square.piece.iconIndex) : 0;
}

inline bool barrierNotRemove(const Square& square) { return square.hasAny(PINS); }
// True if the player can drag the cell's piece.
inline bool isMovable(const Square& square) { return square.piece && !barrierNotRemove(square); }
inline bool checkCanbeFilled(const Square& square) { return !square.piece && !square.hasAny(BLOCKS_FILL); }

// True if a fence separates two neighbouring cells.
bool fenceBetween(const BoardState& board, Cell a, Cell b);
// True for neighbouring cells with movable pieces and no fence between them, whether or not the swap makes a run.
bool canSwapCells(const BoardState& board, Cell a, Cell b);
// True if a piece can slide from a cell into one diagonally below it. Fences must leave a way round the corner open.
bool canSlide(const BoardState& board, Cell from, Cell to);

}  // namespace puzzle
