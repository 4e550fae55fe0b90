// What happened in a move, in order, for the view to play. Events hold values only. The board that comes with each is
// complete, so an event without an animation shows correctly, only abruptly.
#pragma once

#include <variant>

#include "puzzle/rules/board.h"

namespace puzzle {

struct Shift {
    Cell from, to;
};

// ---- A wave: what one pass destroys, and the falls after it

struct Hit {
    Cell cell;
    Overlay barrier;  // after the hit
    bool gone = false;
    int score = 0;
    int target = NO_TARGET;  // where it flies
};

struct CellAction {
    Cell cell;
    Piece piece;                                     // as it was: a box shows its `tempItem` here
    BoardOperation eliminateType = PVEANIMATE_NONE;  // none: the piece stays; a road piece may have lost a hit
    int value = 0;                                   // the piece that goes, or the special that is made
    int score = 0;                                   // with that of its hits
    int target = NO_TARGET;                          // where the piece flies
    std::optional<Cell> colorDoor;                   // or into this door
    int addedSteps = 0;                              // by a step ball
    bool hurtsBoss = false;
    int TriggerAction = -1;  // the position in the wave's `set` of the blast that starts when this cell goes
    std::vector<Hit> buff;
};

struct SubsetAction {
    EliminationKind eoeType = EOEliminatType_3;
    Cell anchor, next;  // `next`: the partner of a pair or colour bomb. The whole-board clear has no anchor.
    int value = 0, nextValue = 0;
    bool isTrigger = false;  // it waits for its `TriggerAction`
    double delayerTime = 0;
    Cells band;  // of a bend swapped with a stripe
    std::vector<CellAction> list;
};

struct Drop {
    MovePath path;  // from the cell where it comes to rest back to its source; `duringTime` is set
    Piece piece;
    int column = 0;      // the drops of one column start in their order
    double speed = 0;    // points a second
    bool istoy = false;  // it falls on out of the board, and is worth `TOY_SCORE`
};
constexpr int TOY_SCORE = 10000, GROUNDHOG_SCORE = 10000, STEP_SCORE = 2500;

struct Wave {
    std::vector<SubsetAction> set;
    std::vector<Drop> downAction;
    int eliminateNormalSoundStep = 0;  // the combo, this wave included
};

// ---- Around the waves

struct Swapped {
    Cell a, b;
    bool forced = false;
};
struct Reshuffled {
    std::vector<Shift> shifts;
    bool byBooster = false;
};
// Before its waves. The undo and added moves or time are only this.
struct BoosterUsed {
    Booster booster;
    std::vector<Cell> cells;  // the hammer's; those that magic has changed, in order
};

enum TipKind {
    PVE_TIP_LAST5 = 1,
    PVE_TIP_SHOWNICE,
    PVE_TIP_FAIL = 4,
    PVE_TIP_LAST4 = 7,
    PVE_TIP_ADDSTEP = 9,
    PVE_TIP_WIN
};
struct Tip {
    TipKind type;
    int extype = 0;  // 1 the big praise, 2 the small one; the `GameType` of a failure
};
// A moment that lessons wait for, as the number of the step that it runs.
enum Hook {
    TOY_COLLECTED = 806,
    GROUNDHOG_ENTERED = 2805,
    BOSS_BEATEN = 4105,
    COINS_EARNED = 4106,
    ROAD_MARCHED = 4107
};
struct Passed {};  // the bonus time begins
struct StepsAwarded {
    std::vector<Cell> cells;  // each has become a stripe, for a move and `STEP_SCORE`
};

// ---- Obstacles

// Only digits, pips or lights of that kind have changed.
struct Counted {
    Kind kind;
};
struct GroundhogWalked {  // one cell; the wave in which it eats follows
    Shift shift;
    bool first = false, last = false;
};
struct GroundhogArrived {  // worth `GROUNDHOG_SCORE`
    Cell cell;
    int target = NO_TARGET;
};
struct GroundhogEntered {
    Cell cell;
};
struct JumpersMoved {
    std::vector<Shift> shifts;
};
struct JumperSplit {
    Shift shift;  // to its own cell, if there was no room for a second one
};
struct Swallowed {
    std::vector<Shift> shifts;
};
struct SnowmanCrashed {
    Cell cell;  // its lower left quarter
    bool first = false;
    std::vector<Hit> hits;  // one for each overlay, however many layers it has lost
    Cells taken;            // pieces
};
struct ColorDoorsChanged {
    Cells doors;
};
struct StormStruck {
    Cells cells;
};
struct BombsExploded {
    Cells bombs, covered;
};
struct PoisonSpread {
    Shift shift;
    bool byFrog = false;
};
struct ShellsFlipped {
    Cells opened, closed;
};
struct Disguised {
    Cells cells;
};
struct CageReleased {
    Cell cage;
    Cells cells;
};
struct IceStormBlew {
    Cell storm;
    Cells cells;
};
struct Climbed {  // rabbits, or the cargos of UFOs
    Kind kind;
    std::vector<Shift> shifts;  // in order; each changes places with the piece that it reaches
};
struct Escaped {  // a rabbit or a cargo: the level is lost
    Kind kind;
    Cell cell;
};
struct RabbitsPutIn {
    Cells cells;
};
struct FlowersMarked {
    std::vector<Shift> shifts;  // from the flower to its prey
};
struct FlowersAte {
    std::vector<Shift> shifts;
};
struct FlipDoorsTurned {
    Cells opened, closed;
};
struct DoorLocked {
    Cell door;
    Cells locks;  // the new ones
};
struct DoorOpened {
    Cell door;
    Cells locks;
};
struct WindBlew {  // the wave follows when all full bags have blown
    Cell bag;
    Cells targets;
};
struct RoadMarched {
    // Places on the road count from 1; from 0 down they lie before the entrance, where pieces come from and go to.
    struct Walk {
        int from = 0, to = 0;
    };
    std::vector<Walk> walks;
};
struct ScoreToppedUp {  // in the lesson of the road
    int score = 0;
};
struct RewardCoinsCome {};
struct BossAppeared {
    std::optional<Cell> cloud;  // that it came out of. It may have to wait: then the board's `SWMonster` stays.
};
struct BossAttacked {
    int type = 0;  // a road boss's; 0: clouds
    std::vector<Cell> cells;
};
struct BossDied {
    int score = 0, collected = 0, target = NO_TARGET;
    std::optional<Cell> ball;  // the step ball that a cloud monster leaves
};
struct ColorStoneBurst {
    Cells bends;
};
struct CloudsScrolled {
    int rows = 0;
};

using Event = std::variant<Swapped, Wave, Reshuffled, BoosterUsed, Tip, Hook, Passed, StepsAwarded, Counted,
                           GroundhogWalked, GroundhogArrived, GroundhogEntered, JumpersMoved, JumperSplit, Swallowed,
                           SnowmanCrashed, ColorDoorsChanged, StormStruck, BombsExploded, PoisonSpread, ShellsFlipped,
                           Disguised, CageReleased, IceStormBlew, Climbed, Escaped, RabbitsPutIn, FlowersMarked,
                           FlowersAte, FlipDoorsTurned, DoorLocked, DoorOpened, WindBlew, RoadMarched, RewardCoinsCome,
                           BossAppeared, BossAttacked, BossDied, ColorStoneBurst, CloudsScrolled, ScoreToppedUp>;

// What an event adds to the score.
int pointsOf(const Event& event);

struct Beat {
    Event event;
    BoardState after;
    bool overlaps = false;  // it may start as soon as its cells are free, before the beat before it is done
};

}  // namespace puzzle
