// The animations of the match-3 board, one for each event of the rules. Each returns for how many seconds it needs its
// cells. By then the pictures in these cells must look as on the board `after`. That board may be deleted afterwards,
// so effects that last longer keep copies.
#pragma once

#include "puzzle/view/effects.h"

namespace puzzle {

constexpr double GROUNDHOG_STEP_SECONDS = .3, GROUNDHOG_REST_SECONDS = .5;  // a groundhog rests before and after a walk

// Shows how an obstacle takes a hit, or disappears.
void destoryPVEBarrierNode(BoardView&, const Hit&, const BoardState& after);
// Returns the animations of the pieces that fall after eliminations. Falls whose ways meet, such as all of one column,
// form one animation.
std::vector<Act> fallsOf(BoardView&, const std::vector<Drop>&, const BoardState& after);
void walkOntoRoad(BoardView&);  // lets the pieces that are on the road at the level's start walk onto it
void hurtBoss(BoardView&, Cell from, const BoardState& after);
// Redraws all cells that have changed. Their new pictures grow to full size.
double redrawAll(BoardView&, const BoardState& after);
// Moves pieces to new cells, all at the same time. `way` makes the movement of each.
void shiftPieces(BoardView&, const std::vector<Shift>&, const std::function<ActionPtr(Vec2 from, Vec2 to)>& way);

// ---- Animation of eliminations (wave.cpp)
double animate(BoardView&, const Wave&, const BoardState& after);  // plays eliminations, but not the falls after them

// ---- Animations of swaps, boosters and reshuffles (moves.cpp)
double animate(BoardView&, const Swapped&, const BoardState& after);
double animate(BoardView&, const Reshuffled&, const BoardState& after);
double animate(BoardView&, const BoosterUsed&, const BoardState& after);
double animate(BoardView&, const StepsAwarded&, const BoardState& after);

// ---- Animations of the obstacles (obstacles.cpp)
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

// ---- Animations of the big monster, the road and the clouds (boss.cpp)
double animate(BoardView&, const RoadMarched&, const BoardState& after);
double animate(BoardView&, const BossAppeared&, const BoardState& after);
double animate(BoardView&, const BossAttacked&, const BoardState& after);
double animate(BoardView&, const BossDied&, const BoardState& after);
double animate(BoardView&, const ColorStoneBurst&, const BoardState& after);
double animate(BoardView&, const CloudsScrolled&, const BoardState& after);

// Events without an animation on the board. The screen around the board shows them.
template <class Event>
concept AroundTheBoard = std::same_as<Event, Tip> || std::same_as<Event, Hook> || std::same_as<Event, Passed> ||
    std::same_as<Event, RewardCoinsCome> || std::same_as<Event, ScoreToppedUp>;
double animate(BoardView&, const AroundTheBoard auto&, const BoardState&) { return 0; }

}  // namespace puzzle
