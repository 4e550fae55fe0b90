// The state of a match-3 board, as a plain value: undo, the bot and each event of a move keep copies of it.
// Row 1 is the bottom row and column 1 the left one. A cell's key is row × 10 + column.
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
// The four cells beside a cell: below, left, right and above it. Some may lie off the board.
constexpr std::array<Cell, 4> neighbours(Cell cell) {
    return {shifted(cell, -1, 0), shifted(cell, 0, -1), shifted(cell, 0, 1), shifted(cell, 1, 0)};
}

// A set of cells of the board. Loops visit the cells in the order of their keys.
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

    // A set serves as its own iterator: it points at its first cell, and `++` removes that cell.
    constexpr Cells begin() const { return *this; }
    constexpr Cells end() const { return {}; }
    constexpr Cell operator*() const {
        const int index = std::countr_zero(bits);
        return {(index >> 3) + 1, (index & 7) + 1};
    }
    constexpr void operator++() { bits &= bits - 1; }
};
constexpr Cells ALL_CELLS{~uint64_t{0}};
// All cells of the rectangle between two corners, as far as they lie on the board.
Cells area(Cell lowerLeft, Cell upperRight);
inline Cells around(Cell cell) { return area(shifted(cell, -1, -1), shifted(cell, 1, 1)); }

// A piece on the board: what stands in a cell and moves as a whole.
struct Piece {
    static constexpr int NO_COUNTDOWN = -1;

    int8_t iconIndex = pTYPE_NONE;             // the piece's value: a `PieceKind` plus a colour, or a `Kind`
    int8_t subType = 0;                        // the `Kind` of a step ball, bomb, shell, rabbit, road monster or coin
    int8_t subStep = 0;                        // moves left until a step ball is lost or a bomb explodes
    int8_t subState = 0;                       // 1 while the piece's shell is closed
    int8_t award = 0;                          // the moves that a step ball gives
    int8_t barrierType = 0, subTypeCount = 0;  // a bomb leaves `subTypeCount` + 1 obstacles of the kind `barrierType`
    int8_t RMCount = 0;                        // hits that a road piece survives
    int8_t tempItem = 0;                       // the `Booster` inside a box
    int8_t flower = 0, flowerSteps = 0;        // the key of the flower that has marked the piece; moves until it eats
    // A disguised piece changes its colour after every swap.
    bool isDisguise = false;
    bool isMust = false;  // a rabbit that comes back after it was caught

    // Turns the piece into a special piece, such as a stripe, of its present colour. Special pieces are never
    // disguised.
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
    int8_t value = 0;  // the obstacle's `Kind`
    // Depends on the kind: the colour of a colour door or cage, a cloud's `CloudKind`, a locked door's `DoorPart`, the
    // number of a groundhog's path or a snowman's quarter, or the kind that an ice storm lays.
    int8_t subType = 0;
    // Hits taken, and hits needed to destroy or trigger a layered overlay, wood, a cage or a wind bag. A wind bag that
    // is blowing has −1 hits. For an ice storm: its blows so far, and at most.
    int8_t eliminateIndex = 0, eliminateNum = 0;
    // `state` is 1 for a lit light, and for a snowman's quarter or a big jumper that was hit. A swallow monster's is 1
    // while it eats and 2 after a hit; `lastState` is what it was in the monster's last turn.
    int8_t state = 0, lastState = 0;
    int8_t count = 0;           // how many cells a cage, wind bag, snowman or locked door acts on
    int8_t cd = 0, currCD = 0;  // moves until a flower eats or a locked door closes; those that the door has counted
    int8_t direction = 0;       // a locked door's `DoorDirection`
    int8_t pKey = 0;            // the key of the door that a lock belongs to
    bool willProcess = false;   // set when an ice storm was hit, or a colour door has taken a piece

    int layersLeft() const { return eliminateNum - eliminateIndex; }
    bool operator==(const Overlay&) const = default;
};

class Square {
public:
    Piece piece;

    bool has(int kind) const { return present & bitOf(kind); }
    bool hasAny(Kinds set) const { return present & set; }
    Kinds overlayKinds() const { return present; }
    // The obstacles on the cell, the newest first; there is one of a kind at most.
    std::span<const Overlay> overlays() const { return {stored.data(), size}; }
    const Overlay* find(int kind) const;
    Overlay* find(int kind) { return const_cast<Overlay*>(std::as_const(*this).find(kind)); }

    // Adds an obstacle with its kind's defaults. If the cell has one with layers already, that gains a layer, up to
    // five. Returns null if the cell has six obstacles already, which no real level reaches.
    Overlay* insert(int kind);
    Overlay* put(const Overlay& overlay);  // adds the obstacle, or replaces the one of the same kind
    void erase(int kind);
    // Removes the obstacles of these kinds from the cell. Returns them as the contents of an otherwise empty cell.
    Square lift(Kinds set);

    bool operator==(const Square&) const = default;

private:
    uint8_t size = 0;
    std::array<Overlay, 6> stored{};
    Kinds present = 0;
};

struct Target {
    int type = 0;   // the `Kind` that the player has to collect
    int num = 0;    // how many pieces or obstacles to collect; 0: they are only counted
    int Index = 0;  // how many the player has collected; stops at `num` + 1

    int missing() const { return std::max(0, num - Index); }
    bool operator==(const Target&) const = default;
};
constexpr int NO_TARGET = -1;  // means "no target" where a position in `pCRecords` is expected

// The big monster above a cloud board or a road.
struct Boss {
    int type = 0;  // the monster's figure: 1 to 7 on a road, 8 or 9 in the clouds
    int level = 1, blood = 0, originBlood = 0;
    int currSWMstep = 0;  // the move in which the monster appeared or last attacked
    bool operator==(const Boss&) const = default;
};

struct BoardState {
    std::array<Square, CELL_COUNT> squares;
    std::vector<Target> pCRecords;  // the level's targets; none on a score level
    int PVEScore = 0;
    int step = 0, gateStep = 0;  // moves made and granted; none are granted on a time level
    bool PassCondition = false;

    int toystep = 0;                  // moves since the last toy came; toys have to reach an exit
    int swallowStep = 0;              // moves since a swallow monster went missing; −1 while none is missing
    int reliveElementRabbit = 0;      // how many caught rabbits have yet to come back
    std::vector<int> elementBornSet;  // paths on which a groundhog waits to enter
    std::vector<std::pair<Cell, Square>> behindDoors;  // what closed flip doors hide, by cell

    std::optional<Boss> SWMonster;
    int SWMonsterCount = 0;      // how many boss monsters have appeared so far
    int MonsterToCreate = 0;     // cloud monsters that appear once the present one has died
    int currentIndex = pMaxRow;  // the cloud board's row, counted from the top, that stands in row 1
    bool colorStone = false;     // a colour stone was broken in this move

    int roadLength = 0;  // how many pieces stood on the monsters' road when they last moved on
    bool needAddRewardCoin = false, addCoinFlag = false;  // coins were earned on the road; they have entered it
    bool lineRests = false;  // a relive has shortened the line on the road, which doesn't grow before the next move

    Square& operator[](Cell cell) { return squares[indexOf(cell)]; }
    const Square& operator[](Cell cell) const { return squares[indexOf(cell)]; }
    int valueAt(Cell cell) const { return (*this)[cell].piece.iconIndex; }
    int stepsLeft() const { return gateStep - step; }
    bool usedAllSteps() const { return gateStep && stepsLeft() <= 0; }  // never true on a time level
    int targetOf(int type) const;  // the position of the first target of this type, or `NO_TARGET`

    template <class Test>
    Cells where(Test test, Cells among = ALL_CELLS) const {
        Cells found;
        for (Cell cell : among)
            if (test((*this)[cell])) found.add(cell);
        return found;
    }
    Cells cellsWith(int kind) const;  // cells with an obstacle of this kind
    Cells piecesOf(int subType) const;
    Cells toys() const;

    // Moves a piece into an empty cell, or exchanges two. A monster, shell or UFO that rides on a piece moves with it.
    void movePiece(Cell from, Cell to);
    void changeElement(Cell a, Cell b);
    void removePiece(Cell cell);  // removes a piece, and the monster, shell or UFO that rides on it
    // Puts an obstacle on a cell. Removes the cell's piece if the obstacle leaves no room for one.
    void cover(Cell cell, int kind);

    bool operator==(const BoardState&) const = default;
};

}  // namespace puzzle
