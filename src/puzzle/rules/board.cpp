#include "puzzle/rules/board.h"

namespace puzzle {

namespace {
constexpr int MOST_LAYERS = 5;

void putAll(Square& square, const Square& overlays) {
    for (const Overlay& overlay : overlays.overlays()) square.put(overlay);
}
}  // namespace

Cells area(Cell lowerLeft, Cell upperRight) {
    Cells cells;
    for (int row = std::max(1, lowerLeft.row); row <= std::min(pMaxRow, upperRight.row); ++row)
        for (int col = std::max(1, lowerLeft.col); col <= std::min(pMaxCol, upperRight.col); ++col)
            cells.add({row, col});
    return cells;
}

const Overlay* Square::find(int kind) const {
    return has(kind) ? &*std::ranges::find(overlays(), kind, &Overlay::value) : nullptr;
}

Overlay* Square::insert(int kind) {
    const bool layered = bitOf(kind) & LAYERED;
    if (Overlay* there = find(kind)) {
        if (layered && there->eliminateNum < MOST_LAYERS) ++there->eliminateNum;
        return there;
    }
    Overlay overlay{.value = int8_t(kind)};
    if (layered) overlay.eliminateNum = 1;
    if (kind == pTYPE_Element_Barrier || kind == pTYPE_Element_ReScure || kind == pTYPE_WindBag)
        overlay.eliminateNum = 3;
    if (kind == pTYPE_JUMP_MONSTER3) overlay.state = overlay.lastState = 1;
    return put(overlay);
}

Overlay* Square::put(const Overlay& overlay) {
    erase(overlay.value);
    if (size == stored.size()) return nullptr;
    std::shift_right(stored.begin(), stored.begin() + ++size, 1);
    present |= bitOf(overlay.value);
    return &(stored[0] = overlay);
}

void Square::erase(int kind) {
    Overlay* overlay = find(kind);
    if (!overlay) return;
    std::shift_left(overlay, stored.data() + size, 1);
    stored[--size] = {};  // blanks the freed place, so that cells with the same obstacles compare equal
    present &= ~bitOf(kind);
}

Square Square::lift(Kinds set) {
    Square lifted;
    for (size_t i = size; i-- > 0;)
        if (const Overlay overlay = stored[i]; set & bitOf(overlay.value)) {
            lifted.put(overlay);
            erase(overlay.value);
        }
    return lifted;
}

int BoardState::targetOf(int type) const {
    auto found = std::ranges::find(pCRecords, type, &Target::type);
    return found == pCRecords.end() ? NO_TARGET : int(found - pCRecords.begin());
}

Cells BoardState::cellsWith(int kind) const {
    return where([set = bitOf(kind)](const Square& square) { return square.hasAny(set); });
}

Cells BoardState::piecesOf(int subType) const {
    return where([&](const Square& square) { return square.piece.subType == subType; });
}

Cells BoardState::toys() const {
    return where([](const Square& square) { return CheckIsToy(square.piece.iconIndex); });
}

void BoardState::movePiece(Cell from, Cell to) {
    Square &source = (*this)[from], &target = (*this)[to];
    target.piece = std::exchange(source.piece, {});
    if (source.hasAny(RIDES)) putAll(target, source.lift(RIDES));
}

void BoardState::changeElement(Cell a, Cell b) {
    Square &one = (*this)[a], &other = (*this)[b];
    std::swap(one.piece, other.piece);
    if (!one.hasAny(RIDES) && !other.hasAny(RIDES)) return;
    const Square riders = one.lift(RIDES);
    putAll(one, other.lift(RIDES));
    putAll(other, riders);
}

void BoardState::removePiece(Cell cell) {
    Square& square = (*this)[cell];
    square.piece = {};
    if (square.hasAny(RIDES)) square.lift(RIDES);
}

void BoardState::cover(Cell cell, int kind) {
    if (bitOf(kind) & HOLDS_NO_PIECE) removePiece(cell);
    (*this)[cell].insert(kind);
}

}  // namespace puzzle
