// One match-3 level in play. A move is resolved at once, to its very end, and what happened is written down as beats.
// The rules know no node, clock, sound or bag; the same seed and moves give the same game.
#pragma once

#include "puzzle/rules/events.h"
#include "puzzle/rules/lessons.h"

namespace puzzle {

enum class Outcome {
    Refused,  // nothing has changed
    Playing,
    OutOfMoves,  // or of time: `use` more of them, or `giveUp`
    RoadFull,    // `relive` or `giveUp`
    Won,
    Lost
};

// The rules' own chance, so that nothing else that draws changes a game.
struct Dice {
    uint64_t state = 0;

    int below(int count);  // from 0
    Cell among(Cells cells);
    Cell take(Cells& cells);             // and leaves it out from now on
    Cells some(Cells cells, int count);  // or all, if they are fewer
    template <class T>
    const T& among(const std::vector<T>& list) {
        return list[size_t(below(int(list.size())))];
    }
    bool operator==(const Dice&) const = default;
};

struct pCombat : BoardState {
    // The level and the script must outlive it.
    pCombat(const Level& level, uint64_t seed, const Script* script = nullptr);

    Outcome swap(Cell a, Cell b);
    // Time is the screen's: more of it only takes the level out of `OutOfMoves`.
    Outcome use(Booster booster, Cell a = {}, Cell b = {});
    Outcome timeUp();  // to be called at rest: a move begun in time counts in full
    Outcome relive();
    Outcome giveUp();                        // an activity ends as won, a level of the map as lost
    void dropScript() { script = nullptr; }  // a lesson was skipped

    bool pveCheckItemCanUse(Cell cell, Booster booster) const;     // the hammer, the wand and the power magic
    bool ItemTypeBackFlag() const { return timeBack != nullptr; }  // there is a move to take back

    std::vector<Beat>* beats = nullptr;  // nobody watches: nothing is kept
    Outcome outcome = Outcome::Playing;
    const Level* level;
    // All rows of a cloud board with their pieces drawn, the top row first: the opening scroll shows them.
    std::shared_ptr<const std::vector<std::array<Square, pMaxCol>>> cloundsData;

    // ---- The rest is for the rules.

    const Script* script;
    ByColumn<size_t> rookColSet{};  // how much of each queue has dropped
    Dice dice;
    std::vector<int> normalElimimateSets, randomElimimateSets;  // the colours once each; what new pieces are drawn from
    std::shared_ptr<const BoardState> timeBack;
    bool lastTimeTips = false, lastAddStepTips = false;  // these tips come once
    int reshuffles = 0;                                  // for want of a move

    // What lasts from a swap or a booster until the board is at rest.
    struct Move {
        bool usingItemEliminate = false;  // a booster began it
        uint32_t reEliminateCounts = 0;   // the rules of the chain that have had their turn
        int eliminateStep = 0;            // subsets so far: it multiplies the points
        int eliminateNormalSoundStep = 0;
        int praised = 0;
        int waves = 0;
        bool automaticEliminating = false;  // specials go off by themselves
        bool clearsBoard = false;           // two colour bombs: all goes once the board has settled
        bool poisonHit = false;
        bool isElementLockedDoorFlag = false, elementRoadMonstersFlag = false;  // they have acted and not yet handed on
    } move;

    template <class Happened>
    void tell(Happened&& event, bool overlaps = false) {
        if (beats) beats->push_back({std::forward<Happened>(event), *this, overlaps});
    }
    PieceKind drawStripe() { return dice.below(2) ? TYPE_ELEMINATE_4_ROW : TYPE_ELEMINATE_4_COL; }
    int drawPiece() { return dice.among(randomElimimateSets); }
};

}  // namespace puzzle
