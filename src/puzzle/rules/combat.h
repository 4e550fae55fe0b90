// A match-3 level that is being played. Each move is calculated at once, down to its end, and recorded as a list of
// events that the screen plays afterwards.
// The rules use no nodes, clocks or sounds, nor the player's bag. The same seed and moves always give the same game.
#pragma once

#include "puzzle/rules/events.h"
#include "puzzle/rules/lessons.h"

namespace puzzle {

enum class Outcome {
    Refused,  // the move isn't allowed, and nothing has changed
    Playing,
    OutOfMoves,  // moves or time have run out: `use` a booster that adds some, or `giveUp`
    RoadFull,    // monsters fill the road: `relive` or `giveUp`
    Won,
    Lost
};

// The random numbers of one game. Nothing else draws from them, so that the same seed repeats the game.
struct Dice {
    uint64_t state = 0;

    int below(int count);  // a number from 0 to `count` − 1
    Cell among(Cells cells);
    Cell take(Cells& cells);             // draws a cell at random, and removes it from the set
    Cells some(Cells cells, int count);  // draws `count` different cells, or all if there are fewer
    template <class T>
    const T& among(const std::vector<T>& list) {
        return list[size_t(below(int(list.size())))];
    }
    bool operator==(const Dice&) const = default;
};

struct pCombat : BoardState {
    // The level, and the pieces that its tutorial fixes (`script`), must outlive this object.
    pCombat(const Level& level, uint64_t seed, const Script* script = nullptr);

    Outcome swap(Cell a, Cell b);
    // Uses a booster. The screen counts the time, so a booster that adds time only ends the outcome `OutOfMoves`.
    Outcome use(Booster booster, Cell a = {}, Cell b = {});
    // Ends the level's time. Call this while the board is at rest, since a move that began in time counts in full.
    Outcome timeUp();
    Outcome relive();
    Outcome giveUp();                        // ends an activity as won, a level of the map as lost
    void dropScript() { script = nullptr; }  // called when the player skips the tutorial

    // True if the hammer, the wand or the power magic can be used on the cell.
    bool pveCheckItemCanUse(Cell cell, Booster booster) const;
    bool ItemTypeBackFlag() const { return timeBack != nullptr; }  // true if there is an earlier board to return to

    std::vector<Beat>* beats = nullptr;  // receives the events of each move; null if no view plays them
    Outcome outcome = Outcome::Playing;
    const Level* level;
    // All rows of a cloud board with their pieces, the top row first. The scroll at the level's start shows them.
    std::shared_ptr<const std::vector<std::array<Square, pMaxCol>>> cloundsData;

    // ---- The members below are for the match-3 rules, not for the screen.

    const Script* script;
    ByColumn<size_t> rookColSet{};  // how many of the new pieces that the tutorial fixes have dropped, by column
    Dice dice;
    std::vector<int> normalElimimateSets, randomElimimateSets;  // the level's colours; the values of new pieces
    // The board to which an undo returns.
    std::shared_ptr<const BoardState> timeBack;
    // True once the tips about the last moves, and about buying moves, were shown.
    bool lastTimeTips = false, lastAddStepTips = false;
    int reshuffles = 0;  // the number of automatic reshuffles, which come when no swap is possible

    // The state of one move, from the swap or booster until the board is at rest.
    struct Move {
        bool usingItemEliminate = false;  // the move began with a booster
        uint32_t reEliminateCounts = 0;   // a bit for each obstacle's rule that has run in this move
        int eliminateStep = 0;            // eliminations so far, which multiply the points
        int eliminateNormalSoundStep = 0;
        int praised = 0;
        int waves = 0;
        bool automaticEliminating = false;  // special pieces go off by themselves
        bool clearsBoard = false;           // two colour bombs were swapped: the whole board is cleared after the falls
        bool poisonHit = false;
        // Set once the locked doors, or the monsters on the road, have acted. So they don't act again while the
        // eliminations that follow go on.
        bool isElementLockedDoorFlag = false, elementRoadMonstersFlag = false;
    } move;

    template <class Happened>
    void tell(Happened&& event, bool overlaps = false) {
        if (beats) beats->push_back({std::forward<Happened>(event), *this, overlaps});
    }
    PieceKind drawStripe() { return dice.below(2) ? TYPE_ELEMINATE_4_ROW : TYPE_ELEMINATE_4_COL; }
    int drawPiece() { return dice.among(randomElimimateSets); }
};

}  // namespace puzzle
