// The events of a match-3 move, in order, from which the screen makes its animations. Events hold only plain values.
// Each comes with a copy of the whole board, so that the screen shows the right board even after an event without an
// animation.
#pragma once

#include <variant>

#include "puzzle/rules/board.h"

namespace puzzle {

struct Shift {
    Cell from, to;
};

// ---- A wave: eliminations that happen together, and the pieces that fall afterwards

struct Hit {
    Cell cell;
    Overlay barrier;  // the obstacle after the hit
    bool gone = false;
    int score = 0;
    int target = NO_TARGET;  // the level's goal whose counter the obstacle flies to
};

struct CellAction {
    Cell cell;
    Piece piece;  // the piece before the elimination; if it is a box, `tempItem` is the booster inside
    // How the piece is eliminated. With `PVEANIMATE_NONE` it stays, such as a road piece that can survive more hits.
    BoardOperation eliminateType = PVEANIMATE_NONE;
    int value = 0;                  // the value of the piece that is removed, or of the special that is made
    int score = 0;                  // the points for the cell, including those for `buff`
    int target = NO_TARGET;         // the level's goal whose counter the piece flies to
    std::optional<Cell> colorDoor;  // the colour door into which the piece flies
    int addedSteps = 0;             // moves that a step ball has added
    bool hurtsBoss = false;
    int TriggerAction = -1;  // the position in `Wave::set` of the blast that starts when this cell is eliminated
    std::vector<Hit> buff;
};

struct SubsetAction {
    EliminationKind eoeType = EOEliminatType_3;
    Cell anchor, next;  // the special's cell, and that of its swap partner. A blast of the whole board has no anchor.
    int value = 0, nextValue = 0;
    bool isTrigger = false;  // the blast starts when the cell with its `TriggerAction` is eliminated
    double delayerTime = 0;
    // The four rows or columns that are cleared when the player swaps certain special pieces, a bend and a stripe.
    Cells band;
    std::vector<CellAction> list;
};

struct Drop {
    MovePath path;  // the piece's way, from the cell where it comes to rest back to its source; `duringTime` is set
    Piece piece;
    int column = 0;      // the drops of one column start in their order
    double speed = 0;    // the speed of the fall, in points a second
    bool istoy = false;  // the piece is a toy that has reached its exit, worth `TOY_SCORE`
};
constexpr int TOY_SCORE = 10000, GROUNDHOG_SCORE = 10000, STEP_SCORE = 2500;

struct Wave {
    std::vector<SubsetAction> set;
    std::vector<Drop> downAction;
    int eliminateNormalSoundStep = 0;  // how many eliminations have followed each other in this move
};

// ---- Swaps, boosters, tips and other events between the eliminations

struct Swapped {
    Cell a, b;
    bool forced = false;
};
struct Reshuffled {
    std::vector<Shift> shifts;
    bool byBooster = false;
};
// The player has used a booster. Comes before the eliminations that the booster causes. An undo and added moves or time
// consist of this event alone.
struct BoosterUsed {
    Booster booster;
    std::vector<Cell> cells;  // the hammer's cell, or those that magic has changed, in order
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
    int extype = 0;  // for praise 1 (big) or 2 (small); for a lost level its `GameType`
};
// Events in a level that a step of the tutorial can wait for. The value is the number of that step.
enum Hook {
    TOY_COLLECTED = 806,
    GROUNDHOG_ENTERED = 2805,
    BOSS_BEATEN = 4105,
    COINS_EARNED = 4106,
    ROAD_MARCHED = 4107
};
struct Passed {};  // the level is passed, and its bonus time begins
struct StepsAwarded {
    std::vector<Cell> cells;  // pieces that became specials, one for each unused move; each earns `STEP_SCORE`
};

// ---- Events of the obstacles

// Only the numbers or lights shown on this kind of piece or obstacle have changed.
struct Counted {
    Kind kind;
};
struct GroundhogWalked {  // a groundhog has walked by one cell; the next event removes what it eats
    Shift shift;
    bool first = false, last = false;
};
struct GroundhogArrived {  // a groundhog has reached the end of its path, which pays `GROUNDHOG_SCORE`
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
    // From the monster's cell to the free cell beside it that its second half takes; to its own cell if none is free.
    Shift shift;
};
struct Swallowed {
    std::vector<Shift> shifts;
};
struct SnowmanCrashed {
    Cell cell;  // the snowman's lower left quarter
    bool first = false;
    std::vector<Hit> hits;  // the obstacles hit; each has one entry, even if it lost several layers
    Cells taken;            // the cells whose pieces were removed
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
struct Climbed {  // rabbits or the cargos of UFOs have climbed
    Kind kind;
    // The climbers' moves in order; each climber changes places with the piece that it reaches.
    std::vector<Shift> shifts;
};
struct Escaped {  // a rabbit or a UFO's cargo has left the board: the level is lost
    Kind kind;
    Cell cell;
};
struct RabbitsPutIn {
    Cells cells;
};
struct FlowersMarked {
    std::vector<Shift> shifts;  // the way from each flower to the piece that it marks
};
struct FlowersAte {
    std::vector<Shift> shifts;
};
struct FlipDoorsTurned {
    Cells opened, closed;
};
struct DoorLocked {
    Cell door;
    Cells locks;  // the locks that the locked door has now
};
struct DoorOpened {
    Cell door;
    Cells locks;
};
struct WindBlew {  // a full wind bag has blown; once all have, their targets are cleared
    Cell bag;
    Cells targets;
};
struct RoadMarched {
    // The way of one piece. Places on the road count from 1. From 0 down they lie before the entrance, where pieces
    // come from and go to.
    struct Walk {
        int from = 0, to = 0;
    };
    std::vector<Walk> walks;
};
struct ScoreToppedUp {  // the tutorial of the monsters' road gives the player points
    int score = 0;
};
struct RewardCoinsCome {};
struct BossAppeared {
    // The cloud that has released the monster; the monster may have to wait until an earlier one has died.
    std::optional<Cell> cloud;
};
struct BossAttacked {
    int type = 0;  // the number of a road boss's attack; 0: a cloud monster throws clouds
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

// Returns how many points an event adds to the score.
int pointsOf(const Event& event);

// One event of a move, and the board after it.
struct Beat {
    Event event;
    BoardState after;
    // True if the event's animation may start as soon as its cells are free, while earlier ones still play.
    bool overlaps = false;
};

}  // namespace puzzle
