/*
 * Names the direction between cells in a line and builds paths without repeated cells; Append adds
 * through addStep, so joined paths keep that rule too.
 */
#include "puzzle/rules/move_path.h"

#include "host/log.h"

namespace puzzle {

Direction getDirection(Cell from, Cell to) {
    if (from == to) return DIRECTION_NONE;
    if (from.row == to.row) return from.col < to.col ? DIRECTION_COL_UP : DIRECTION_COL_DOWN;
    if (from.col == to.col) return from.row < to.row ? DIRECTION_ROW_UP : DIRECTION_ROW_DOWN;
    return DIRECTION_NONE;
}

void MovePath::addStep(Cell cell) {
    // Cells compare by row and column alone, so a repeat can differ in its portal flag. The flag
    // is merged into the known cell, which keeps its place.
    auto known = std::ranges::find(points, cell);
    if (known == points.end()) points.push_back(cell);
    else known->portal |= cell.portal;
}

void MovePath::Append(const MovePath& other, int from) {
    for (size_t i = size_t(from - 1); i < other.points.size(); ++i) addStep(other.points[i]);
    isCreate |= other.isCreate;
    IsUseSection |= other.IsUseSection;
}

void MovePath::printPath() const {
    std::string line;
    for (auto cell = points.rbegin(); cell != points.rend(); ++cell)
        line += (line.empty() ? "(" : "-->(") + std::to_string(cell->row) + "," + std::to_string(cell->col) + ")";
    dlog("%s", line.c_str());
}

}  // namespace puzzle
