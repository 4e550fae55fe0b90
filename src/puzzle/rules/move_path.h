// Cells of the puzzle board, and the path that a piece takes over them.
#pragma once

namespace puzzle {

struct Cell {
    int row = 0, col = 0;
    bool portal = false;  // the path enters this cell through a portal
    bool operator==(const Cell& other) const { return row == other.row && col == other.col; }
};

// A cell as one number, row × 10 + column.
constexpr int getValue(int row, int col) { return row * 10 + col; }
constexpr Cell getRowCol(int key) { return {key / 10, key % 10}; }

enum Direction { DIRECTION_NONE, DIRECTION_ROW_UP, DIRECTION_ROW_DOWN, DIRECTION_COL_DOWN, DIRECTION_COL_UP };
// The direction from one cell to another in the same row or column; `DIRECTION_NONE` for any other pair.
Direction getDirection(Cell from, Cell to);

class MovePath {
public:
    std::vector<Cell> points;
    double duringTime = 0, delayTime = 0;
    bool isCreate = false;  // the piece enters the board on this path
    bool IsUseSection = false;
    int Index = 0;

    const Cell& pointAt(int n) const { return points.at(size_t(n - 1)); }  // the path's n-th cell, counted from 1
    const Cell& getLastOne() const { return pointAt(int(points.size())); }
    void printPath() const;  // writes the path into the log, from the last cell to the first

    // Adds a cell, unless the path contains it already.
    void addStep(Cell cell);
    // Adds the other path's cells, beginning with the one at `from`, counted from 1.
    void Append(const MovePath& other, int from = 1);
    void Clear() { *this = MovePath{.Index = Index}; }
};

}  // namespace puzzle
