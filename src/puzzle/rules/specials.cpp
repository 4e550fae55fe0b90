// Finds the cells that special pieces clear, alone or swapped in pairs, and the cell that a hammer or a gust of wind
// hits.
#include "puzzle/rules/cells.h"
#include "puzzle/rules/subsets.h"

namespace puzzle {

namespace {

// A blast that is being built up as a subset of cells.
struct Blast {
    const BoardState& board;
    Detection& found;
    Subset subset;

    void clear(Cell cell) { found.InsertSubsetListInfo(subset, cell, PVEANIMATE_ELIMINATE, board.valueAt(cell)); }
    void hit(Cell cell) { subset.orignlist.add(cell); }

    // Clears the cell's piece. Where an obstacle shields the piece or stands in its place, the obstacle is hit instead.
    void reach(Cell cell, Kinds obstacles = HIT_BY_BLASTS) {
        const Square& square = board[cell];
        if (isExposed(square)) clear(cell);
        else if (square.hasAny(obstacles) || CheckIsCrystal(square.piece.iconIndex)) hit(cell);
    }

    // Reaches the cells of a row or column, outwards from `from`. Only a crystal stops the blast.
    void line(Cell from, bool vertical) {
        for (int way : {-1, 1}) {
            const int rows = vertical ? way : 0, cols = vertical ? 0 : way;
            for (Cell cell = way < 0 ? from : shifted(from, rows, cols); checkBound(cell);
                 cell = shifted(cell, rows, cols)) {
                reach(cell);
                if (CheckIsCrystal(board.valueAt(cell))) break;
            }
        }
    }

    void finish() { found.add(subset); }
};

Cells ofColour(const BoardState& board, int colour) {
    return board.where([&](const Square& square) { return runColour(square) == colour; });
}

// Chooses the piece whose colour a colour bomb clears when it goes off without a swap: a neighbour, or else any piece.
std::optional<Cell> getRadomPositionAroundSuper(pCombat& combat, Cell bomb, Cells claimed) {
    const Cells plain = combat.where(
        [](const Square& at) { return CheckIsEliminateEliment(at) && CheckIs3Elements(at.piece.iconIndex); },
        ALL_CELLS - claimed);
    if (const Cells near = plain & around(bomb)) return *near;
    if (plain) return combat.dice.among(plain);
    return std::nullopt;
}

void get4To4Elements(Blast& blast) {
    Subset& pair = blast.subset;
    pair.eoeType = EOEliminatType4T4;
    blast.line(pair.anchor, CheckIs4ColUse(pair.value));
    blast.line(pair.next, CheckIs4ColUse(pair.nextValue));
}

// A bend swapped with a stripe clears four rows or columns in the stripe's direction, as far as they lie on the board.
void getBendTo4Elements(Blast& blast) {
    Subset& pair = blast.subset;
    pair.eoeType = EOEliminatType4TL;
    const bool columns = CheckIs4ColUse(pair.nextValue);
    const int bend = columns ? pair.anchor.col : pair.anchor.row, stripe = columns ? pair.next.col : pair.next.row;
    int low = std::min(bend, stripe) - 1, high = std::max(bend, stripe) + 1;
    if (high - low < 3 && high < pMaxCol) ++high;
    if (high - low < 3 && low > 1) --low;
    pair.band = columns ? area({1, low}, {pMaxRow, high}) : area({low, 1}, {high, pMaxCol});
    for (int line = std::max(low, 1); line <= std::min(high, pMaxCol); ++line)
        blast.line(columns ? Cell{pair.anchor.row, line} : Cell{line, pair.anchor.col}, columns);
}

void getBendToBendElement(Blast& blast) {
    Subset& pair = blast.subset;
    pair.eoeType = EOEliminatTypeLTL;
    const auto [low, high] = std::ranges::minmax({pair.anchor, pair.next}, {}, keyOf);
    for (Cell cell : area(shifted(low, -2, -2), shifted(high, 2, 2)))
        blast.reach(cell, HIT_BY_BLASTS & ~bitOf(pTYPE_Element_IceStorm));
}

// Finds the cells that a colour bomb clears when it was swapped with another piece. The bomb stands at the anchor.
void eliminate5_Type(pCombat& combat, Blast& blast) {
    Subset& pair = blast.subset;
    const int partner = pair.nextValue, colour = colourOf(partner);
    blast.clear(pair.anchor);
    if (CheckIs3Elements(partner)) {
        pair.eoeType = EOEliminatType_5_SUPER;
        for (Cell cell : ofColour(combat, colour)) blast.reach(cell);
        return;
    }
    combat.move.automaticEliminating = true;
    if (CheckIsSuperUse(partner)) {
        pair.eoeType = EOEliminatType5T5;
        blast.clear(pair.next);
        combat.move.clearsBoard = true;
        return;
    }
    pair.eoeType = isStripe(partner) ? EOEliminatType4T5 : EOEliminatTypeLT5;
    pair.value = partner;
    for (Cell cell : ofColour(combat, colour)) {
        auto become = [&](BoardOperation operation, int base) {
            blast.found.InsertSubsetListInfo(pair, cell, operation, base + colour);
        };
        if (CheckIsBendUse(partner)) become(PVEANIMATE_GENERATE_4_STRENGH, TYPE_ELEMINATE_BEND);
        else if (combat.dice.below(2)) become(PVEANIMATE_GENERATE_4ROW, TYPE_ELEMINATE_4_ROW);
        else become(PVEANIMATE_GENERATE_4COL, TYPE_ELEMINATE_4_COL);
    }
}

}  // namespace

bool setOffSpecial(pCombat& combat, Detection& found, Cell cell, int value, bool isTrigger) {
    Blast blast{combat, found, {.anchor = cell, .value = value, .isTrigger = isTrigger}};
    Subset& subset = blast.subset;
    if (isStripe(value)) {
        subset.eoeType = CheckIs4ColUse(value) ? EOEliminatType_4_USECOL : EOEliminatType_4_USEROW;
        blast.line(cell, CheckIs4ColUse(value));
    } else if (CheckIsBendUse(value)) {
        subset.eoeType = EOEliminatType_4_USEBEND;
        for (Cell near : around(cell)) blast.reach(near);
    } else {
        const std::optional<Cell> target = getRadomPositionAroundSuper(combat, cell, found.claimed);
        if (!target) return false;
        subset.eoeType = EOEliminatType_5_SUPER;
        subset.next = *target;
        subset.value = subset.nextValue = combat.valueAt(*target);
        blast.clear(cell);
        for (Cell same : ofColour(combat, subset.value))
            if (combat.valueAt(same) == subset.value) blast.clear(same);
    }
    blast.finish();
    return true;
}

bool isSpecialPair(int value, int otherValue) {
    return (isSpecial(value) && isSpecial(otherValue)) || (CheckIsSuperUse(value) && CheckIs3Elements(otherValue)) ||
           (CheckIsSuperUse(otherValue) && CheckIs3Elements(value));
}

void findSpecialPair(pCombat& combat, Detection& found, Cell a, Cell b) {
    // The stronger special piece is the anchor: a colour bomb before a bend before a stripe.
    if (rankOf(combat.valueAt(b)) > rankOf(combat.valueAt(a))) std::swap(a, b);
    const int value = combat.valueAt(a), nextValue = combat.valueAt(b);
    Blast blast{combat, found, {.anchor = a, .next = b, .value = value, .nextValue = nextValue}};
    if (CheckIsSuperUse(value)) eliminate5_Type(combat, blast);
    else if (isStripe(value)) get4To4Elements(blast);
    else if (isStripe(nextValue)) getBendTo4Elements(blast);
    else getBendToBendElement(blast);
    blast.finish();
}

void getOneElements(const BoardState& board, Detection& found, Cell cell, bool fromWindBag) {
    Blast blast{board, found, {.eoeType = EOEliminatType_1, .anchor = cell, .isWindBag = fromWindBag}};
    blast.reach(cell);
    if (checkCanbeFilled(board[cell])) blast.hit(cell);  // an empty cell's desert is hit, too
    blast.finish();
}

void clearScreen5T5(const BoardState& board, Detection& found) {
    constexpr Kinds OBSTACLES = (HIT_BY_BLASTS & ~bitOf(pTYPE_Element_IceStorm)) | bitOf(pTYPE_Element_Reclaim);
    Blast blast{board, found, {.eoeType = EOEliminatType5T5, .value = TYPE_ELEMINATE_5}};
    for (Cell cell : ALL_CELLS) blast.reach(cell, OBSTACLES);
    blast.finish();
}

}  // namespace puzzle
