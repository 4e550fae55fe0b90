// One animation for each event of the rules. Each starts all that it does, leaves the tokens as `after` has them, and
// gives the seconds for which it needs its cells. `after` lives that long; what runs on beyond holds only copies.
#pragma once

#include "puzzle/view/effects.h"

namespace puzzle {

constexpr double GROUNDHOG_STEP_SECONDS = .3, GROUNDHOG_REST_SECONDS = .5;  // it rests before and after a walk

// An overlay takes its hit, or goes.
void destoryPVEBarrierNode(BoardView&, const Hit&, const BoardState& after);
// The falls after a wave. Those whose ways meet, as all of one column do, make one act.
std::vector<Act> fallsOf(BoardView&, const std::vector<Drop>&, const BoardState& after);
void walkOntoRoad(BoardView&);  // the pieces with which a road begins
void hurtBoss(BoardView&, Cell from, const BoardState& after);
// All cells that differ spring into their new look.
double redrawAll(BoardView&, const BoardState& after);
// The pieces are taken all at once, and then each goes the way that is made for it to its new cell.
void shiftPieces(BoardView&, const std::vector<Shift>&, const std::function<ActionPtr(Vec2 from, Vec2 to)>& way);

// ---- wave.cpp
double animate(BoardView&, const Wave&, const BoardState& after);  // without its falls

// ---- moves.cpp
double animate(BoardView&, const Swapped&, const BoardState& after);
double animate(BoardView&, const Reshuffled&, const BoardState& after);
double animate(BoardView&, const BoosterUsed&, const BoardState& after);
double animate(BoardView&, const StepsAwarded&, const BoardState& after);

// ---- obstacles.cpp
double animate(BoardView&, const Counted&, const BoardState& after);
double animate(BoardView&, const GroundhogWalked&, const BoardState& after);
double animate(BoardView&, const GroundhogArrived&, const BoardState& after);
double animate(BoardView&, const GroundhogEntered&, const BoardState& after);
double animate(BoardView&, const JumpersMoved&, const BoardState& after);
double animate(BoardView&, const JumperSplit&, const BoardState& after);
double animate(BoardView&, const Swallowed&, const BoardState& after);
double animate(BoardView&, const SnowmanCrashed&, const BoardState& after);
double animate(BoardView&, const ColorDoorsChanged&, const BoardState& after);
double animate(BoardView&, const StormStruck&, const BoardState& after);
double animate(BoardView&, const BombsExploded&, const BoardState& after);
double animate(BoardView&, const PoisonSpread&, const BoardState& after);
double animate(BoardView&, const ShellsFlipped&, const BoardState& after);
double animate(BoardView&, const Disguised&, const BoardState& after);
double animate(BoardView&, const CageReleased&, const BoardState& after);
double animate(BoardView&, const IceStormBlew&, const BoardState& after);
double animate(BoardView&, const Climbed&, const BoardState& after);
double animate(BoardView&, const Escaped&, const BoardState& after);
double animate(BoardView&, const RabbitsPutIn&, const BoardState& after);
double animate(BoardView&, const FlowersMarked&, const BoardState& after);
double animate(BoardView&, const FlowersAte&, const BoardState& after);
double animate(BoardView&, const FlipDoorsTurned&, const BoardState& after);
double animate(BoardView&, const DoorLocked&, const BoardState& after);
double animate(BoardView&, const DoorOpened&, const BoardState& after);
double animate(BoardView&, const WindBlew&, const BoardState& after);

// ---- boss.cpp
double animate(BoardView&, const RoadMarched&, const BoardState& after);
double animate(BoardView&, const BossAppeared&, const BoardState& after);
double animate(BoardView&, const BossAttacked&, const BoardState& after);
double animate(BoardView&, const BossDied&, const BoardState& after);
double animate(BoardView&, const ColorStoneBurst&, const BoardState& after);
double animate(BoardView&, const CloudsScrolled&, const BoardState& after);

// These show on the screen around the board.
template <class Event>
concept AroundTheBoard = std::same_as<Event, Tip> || std::same_as<Event, Hook> || std::same_as<Event, Passed> ||
    std::same_as<Event, RewardCoinsCome> || std::same_as<Event, ScoreToppedUp>;
double animate(BoardView&, const AroundTheBoard auto&, const BoardState&) { return 0; }

}  // namespace puzzle
