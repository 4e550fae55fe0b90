// The match-3 board as a plain value: undo, the bot and every beat of a move copy it.
// Row 1 is the bottom row, column 1 the left column; a cell's key is row × 10 + column.
#pragma once

#include <bit>
#include <span>

#include "puzzle/rules/kinds.h"
#include "puzzle/rules/move_path.h"

namespace puzzle {

constexpr int CELL_COUNT = pMaxRow * pMaxCol;
constexpr bool checkBound(Cell cell) {
    return cell.row >= 1 && cell.row <= pMaxRow && cell.col >= 1 && cell.col <= pMaxCol;
}
constexpr size_t indexOf(Cell cell) { return size_t((cell.row - 1) * pMaxCol + cell.col - 1); }
constexpr int keyOf(Cell cell) { return getValue(cell.row, cell.col); }
constexpr Cell shifted(Cell cell, int rows, int cols) { return {cell.row + rows, cell.col + cols}; }
// Below, left, right, above; they may lie off the board.
constexpr std::array<Cell, 4> neighbours(Cell cell) {
    return {shifted(cell, -1, 0), shifted(cell, 0, -1), shifted(cell, 0, 1), shifted(cell, 1, 0)};
}

// A set of cells of the board. It is walked in the order of their keys.
struct Cells {
    uint64_t bits = 0;

    constexpr bool has(Cell cell) const { return checkBound(cell) && (bits >> indexOf(cell) & 1); }
    constexpr void add(Cell cell) { bits |= uint64_t{1} << indexOf(cell); }
    constexpr void remove(Cell cell) { bits &= ~(uint64_t{1} << indexOf(cell)); }
    constexpr int count() const { return std::popcount(bits); }
    constexpr explicit operator bool() const { return bits != 0; }
    constexpr Cells operator|(Cells other) const { return {bits | other.bits}; }
    constexpr Cells operator&(Cells other) const { return {bits & other.bits}; }
    constexpr Cells operator-(Cells other) const { return {bits & ~other.bits}; }
    bool operator==(const Cells&) const = default;

    // A set is its own iterator: it stands at its first cell, and steps on by dropping that.
    constexpr Cells begin() const { return *this; }
    constexpr Cells end() const { return {}; }
    constexpr Cell operator*() const {
        const int index = std::countr_zero(bits);
        return {(index >> 3) + 1, (index & 7) + 1};
    }
    constexpr void operator++() { bits &= bits - 1; }
};
constexpr Cells ALL_CELLS{~uint64_t{0}};
// The part of the rectangle between two corners that lies on the board.
Cells area(Cell lowerLeft, Cell upperRight);
inline Cells around(Cell cell) { return area(shifted(cell, -1, -1), shifted(cell, 1, 1)); }

// What stands in a cell and moves as a whole.
struct Piece {
    static constexpr int NO_COUNTDOWN = -1;

    int8_t iconIndex = pTYPE_NONE;             // its value
    int8_t subType = 0;                        // step ball, bomb, shell, rabbit, road monster or coin
    int8_t subStep = 0;                        // a ball's or bomb's moves left
    int8_t subState = 0;                       // 1: its shell is closed
    int8_t award = 0;                          // the moves that a ball gives
    int8_t barrierType = 0, subTypeCount = 0;  // a bomb lays `subTypeCount` + 1 overlays of that kind
    int8_t RMCount = 0;                        // hits that a road piece survives
    int8_t tempItem = 0;                       // the `Booster` in its box
    int8_t flower = 0, flowerSteps = 0;        // the key of the flower that has marked it; the digit of the mark
    bool isDisguise = false;
    bool isMust = false;  // a rabbit that comes back

    // It keeps its colour for good: no special wears a disguise.
    void makeSpecial(int base) {
        iconIndex = int8_t(base + colourOf(iconIndex));
        isDisguise = false;
    }

    explicit operator bool() const { return iconIndex != pTYPE_NONE; }
    bool operator==(const Piece&) const = default;
};
constexpr Piece pieceOf(int value) { return {.iconIndex = int8_t(value)}; }

// An obstacle on, under or beside a cell.
struct Overlay {
    int8_t value = 0;  // its kind
    // The colour of a colour door or cage; a `CloudKind`; a `DoorPart`; a groundhog's path and a snowman's quarter,
    // both from 1; the kind that an ice storm lays.
    int8_t subType = 0;
    // Hits taken, and how many it takes: of layers, wood, cages and wind bags (−1 while one blows). An ice storm's
    // blows.
    int8_t eliminateIndex = 0, eliminateNum = 0;
    // 1: a light is lit, a snowman's quarter or a big jumper is hit. A swallow monster is hungry (1) or hit (2).
    int8_t state = 0, lastState = 0;
    int8_t count = 0;           // how many cells a cage, wind bag, snowman or locked door acts on
    int8_t cd = 0, currCD = 0;  // moves until a flower eats or a locked door closes; how many the door has counted
    int8_t direction = 0;       // a `DoorDirection`
    int8_t pKey = 0;            // the key of a lock's door
    bool willProcess = false;   // an ice storm was hit, a colour door has taken a piece

    int layersLeft() const { return eliminateNum - eliminateIndex; }
    bool operator==(const Overlay&) const = default;
};

class Square {
public:
    Piece piece;

    bool has(int kind) const { return present & bitOf(kind); }
    bool hasAny(Kinds set) const { return present & set; }
    Kinds overlayKinds() const { return present; }
    std::span<const Overlay> overlays() const { return {stored.data(), size}; }  // newest first, one of a kind
    const Overlay* find(int kind) const;
    Overlay* find(int kind) { return const_cast<Overlay*>(std::as_const(*this).find(kind)); }

    // Lays a new overlay with its kind's defaults; a layered kind that is there gains a layer, up to five.
    // None if the square is full, which no sensible level comes near.
    Overlay* insert(int kind);
    Overlay* put(const Overlay& overlay);  // as it is, in place of one of its kind
    void erase(int kind);
    // Takes the overlays of these kinds off, and gives them on a square of their own.
    Square lift(Kinds set);

    bool operator==(const Square&) const = default;

private:
    uint8_t size = 0;
    std::array<Overlay, 6> stored{};
    Kinds present = 0;
};

struct Target {
    int type = 0;   // a `Kind`
    int num = 0;    // 0: counted without a goal
    int Index = 0;  // how many have been counted; it stops one above `num`

    int missing() const { return std::max(0, num - Index); }
    bool operator==(const Target&) const = default;
};
constexpr int NO_TARGET = -1;  // in place of a position in `pCRecords`

// The big monster above a cloud board or a road.
struct Boss {
    int type = 0;  // its figure: 1 to 7 on a road, 8 or 9 in the clouds
    int level = 1, blood = 0, originBlood = 0;
    int currSWMstep = 0;  // the move in which it came or last attacked
    bool operator==(const Boss&) const = default;
};

struct BoardState {
    std::array<Square, CELL_COUNT> squares;
    std::vector<Target> pCRecords;  // none on a score level
    int PVEScore = 0;
    int step = 0, gateStep = 0;  // moves made and granted; none are granted on a time level
    bool PassCondition = false;

    int toystep = 0;                                   // moves since the last toy came
    int swallowStep = 0;                               // moves since a swallow monster was missing; −1 while none is
    int reliveElementRabbit = 0;                       // caught rabbits that come back
    std::vector<int> elementBornSet;                   // the paths on which a groundhog waits to enter
    std::vector<std::pair<Cell, Square>> behindDoors;  // what closed flip doors keep

    std::optional<Boss> SWMonster;
    int SWMonsterCount = 0;      // how many have come
    int MonsterToCreate = 0;     // cloud monsters that wait for its death
    int currentIndex = pMaxRow;  // which row of a cloud board, from the top, stands in row 1
    bool colorStone = false;     // one was broken in this move

    int roadLength = 0;                                   // pieces on the road after its last march
    bool needAddRewardCoin = false, addCoinFlag = false;  // coins are earned; they have taken the monsters' place

    Square& operator[](Cell cell) { return squares[indexOf(cell)]; }
    const Square& operator[](Cell cell) const { return squares[indexOf(cell)]; }
    int valueAt(Cell cell) const { return (*this)[cell].piece.iconIndex; }
    int stepsLeft() const { return gateStep - step; }
    int targetOf(int type) const;  // the first of that type, or `NO_TARGET`

    template <class Test>
    Cells where(Test test, Cells among = ALL_CELLS) const {
        Cells found;
        for (Cell cell : among)
            if (test((*this)[cell])) found.add(cell);
        return found;
    }
    Cells cellsWith(int kind) const;  // an overlay
    Cells piecesOf(int subType) const;
    Cells toys() const;

    // Both take along what rides on a piece: monsters, a shell, a UFO. `to` holds no piece.
    void movePiece(Cell from, Cell to);
    void changeElement(Cell a, Cell b);
    void removePiece(Cell cell);  // with its shell, UFO or swallow monster
    // Lays an obstacle on a cell in play; one that holds no piece takes the place of the piece.
    void cover(Cell cell, int kind);

    bool operator==(const BoardState&) const = default;
};

}  // namespace puzzle
