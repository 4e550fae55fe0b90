// Runs of three and more, and the special pieces that long and crossing ones leave behind.
#include "puzzle/rules/cells.h"
#include "puzzle/rules/subsets.h"

namespace puzzle {

namespace {

// The run of three or more pieces of one colour through `start`, if there is one. Cells in `claimed` belong to other
// runs already, and end it.
Cells runThrough(const BoardState& board, Cell start, bool vertical, Cells claimed) {
    const int colour = runColour(board[start]);
    if (!colour) return {};
    Cells run;
    run.add(start);
    for (int way : {-1, 1})
        for (Cell cell = start;;) {
            cell = vertical ? shifted(cell, way, 0) : shifted(cell, 0, way);
            if (!checkBound(cell) || claimed.has(cell) || runColour(board[cell]) != colour) break;
            run.add(cell);
        }
    return run.count() >= 3 ? run : Cells{};
}

Cell nthOf(Cells cells, int n) {
    while (n-- > 0) ++cells;
    return *cells;
}

// Makes a special piece in a run, out of a plain piece, so that no special piece that stands in the run is lost.
void generateIn(const BoardState& board, Subset& run, BoardOperation operation, int value) {
    const Cells plain = board.where([](const Square& at) { return CheckIs3Elements(at.piece.iconIndex); }, run.list);
    if (!plain) return;
    if (!plain.has(run.anchor)) run.anchor = *plain;
    run.set(run.anchor, operation, value);
}

// Adds the runs that cross this one. Together they make a bend, or a colour bomb if a crossing run is long enough.
void processRecordBend(const BoardState& board, Cells line, bool vertical, Detection& found, Subset& run) {
    for (Cell cell : line) {
        const Cells crossing = runThrough(board, cell, !vertical, found.claimed);
        if (!crossing) continue;
        for (Cell other : crossing) found.InsertSubsetListInfo(run, other, PVEANIMATE_ELIMINATE, board.valueAt(other));
        if (crossing.count() >= 5) run.eoeType = EOEliminatType_5;
        if (run.eoeType == EOEliminatType_5) continue;
        run.eoeType = EOEliminatType_4_BEND;
        run.anchor = cell;
    }
}

// Records the run through `start`, and the special piece that it makes. After a swap the special piece is made at
// `start`; in a cascade (`fixedAnchor`) near the run's middle.
bool recordRun(const BoardState& board, Cell start, bool vertical, bool fixedAnchor, Detection& found) {
    const Cells line = found.claimed.has(start) ? Cells{} : runThrough(board, start, vertical, found.claimed);
    if (!line) return false;
    const int colour = runColour(board[start]), length = line.count();
    const bool generates = checkIsCombinant(colour) || (isColour(colour) && length > 3);
    Subset run{.anchor = start, .value = colour};
    for (Cell cell : line) found.InsertSubsetListInfo(run, cell, PVEANIMATE_ELIMINATE, board.valueAt(cell));
    if (generates && fixedAnchor) run.anchor = nthOf(line, isColour(colour) && length >= 5 ? 2 : 1);

    if (isColour(colour)) {
        if (length == 4) run.eoeType = vertical ? EOEliminatType_4_COL : EOEliminatType_4_ROW;
        if (length >= 5) run.eoeType = EOEliminatType_5;
        processRecordBend(board, line, vertical, found, run);
    }
    switch (run.eoeType) {
        case EOEliminatType_4_COL:
            generateIn(board, run, PVEANIMATE_GENERATE_4ROW, colour + TYPE_ELEMINATE_4_ROW);
            break;
        case EOEliminatType_4_ROW:
            generateIn(board, run, PVEANIMATE_GENERATE_4COL, colour + TYPE_ELEMINATE_4_COL);
            break;
        case EOEliminatType_4_BEND:
            generateIn(board, run, PVEANIMATE_GENERATE_4_STRENGH, colour + TYPE_ELEMINATE_BEND);
            break;
        case EOEliminatType_5:
            generateIn(board, run, PVEANIMATE_GENERATE_SUPER, TYPE_ELEMINATE_5);
            break;
        default:
            if (generates) generateIn(board, run, PVEANIMATE_GENERATE_COMBINANT, pTYPE_Element_Combinant2);
    }
    found.add(run);
    if (generates) std::rotate(found.cacheTable.begin(), found.cacheTable.end() - 1, found.cacheTable.end());
    return true;
}

}  // namespace

Cells cellsInRuns(const BoardState& board) {
    std::array<uint64_t, pMAX_ICON + 1> byColour{};
    for (size_t index = 0; index < CELL_COUNT; ++index)
        byColour[size_t(runColour(board.squares[index]))] |= uint64_t{1} << index;
    constexpr uint64_t FIRST_SIX_COLUMNS = 0x3f3f3f3f3f3f3f3f;
    Cells cells;
    for (uint64_t same : std::span(byColour).subspan(1)) {
        const uint64_t across = same & same >> 1 & same >> 2 & FIRST_SIX_COLUMNS,
                       upwards = same & same >> 8 & same >> 16;
        cells.bits |= across | across << 1 | across << 2 | upwards | upwards << 8 | upwards << 16;
    }
    return cells;
}

bool EliminateElement(const BoardState& board, Detection& found) {
    const Cells cells = cellsInRuns(board);
    if (!cells) return false;
    for (Cell cell : cells) recordRun(board, cell, false, true, found);
    for (int col = 1; col <= pMaxCol; ++col)
        for (Cell cell : cells - found.claimed)
            if (cell.col == col) recordRun(board, cell, true, true, found);
    return true;
}

bool findRunsAt(const BoardState& board, Cell a, Cell b, Detection& found) {
    bool any = recordRun(board, a, true, false, found);
    any |= recordRun(board, a, false, false, found);
    any |= recordRun(board, b, false, false, found);
    any |= recordRun(board, b, true, false, found);
    return any;
}

}  // namespace puzzle
