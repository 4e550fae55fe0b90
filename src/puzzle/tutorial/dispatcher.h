// What a running level tells its lesson, and asks of it.
#pragma once

#include "puzzle/rules/events.h"
#include "puzzle/rules/lessons.h"

namespace puzzle {

enum class Moment { Started, PieceChosen, Swapped, BoosterPressed, BoosterUsed, AtRest };

// Before the board is set up: the script of the level's lesson, if the player is still to take it.
const Script* checkRookieStage2(int64_t wayPoint);
bool checkIsRookieStep();  // a lesson runs: no hints, no praise, no return key, and the clock stands
void RookieGuider2(Moment moment);
void RookieGuider2(Hook hook);

}  // namespace puzzle
