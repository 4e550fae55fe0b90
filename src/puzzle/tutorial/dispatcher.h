// What a level and its entry popup tell their lesson, and ask of it.
#pragma once

#include "engine/geometry.h"
#include "puzzle/rules/events.h"
#include "puzzle/rules/lessons.h"

class View;

namespace puzzle {

class LevelScreen;

// The switch of lessons, dialogues and the opening story. Tours and tests begin behind them unless they are `guided`.
bool ENABLE_ROOKIE2();

// Before the board is set up: the script of the level's lesson, if the player is still to take it.
const Script* checkRookieStage2(int64_t wayPoint);
// Gives a screen that was just built its lesson, if it has one. `tools` are the items of the props that were chosen.
void attachLesson(LevelScreen& screen, const std::vector<int64_t>& tools);
void attachPopupLesson(View& entryPopup, int64_t wayPoint);
bool IsTimerRookieStages(int64_t wayPoint);  // its lesson starts the clock

enum class Moment { Started, PieceChosen, Swapped, BoosterPressed, BoosterUsed, AtRest, Passed };
enum class PopupMoment { PropToggled, StartPressed };
void RookieGuider2(Moment moment);
void RookieGuider2(Hook hook);
void RookieGuider2(PopupMoment moment);

bool checkIsRookieStep();  // a lesson holds the screen: no hints, no praise, no return key, and the clock stands
bool IsInRookie2();        // the player is a beginner, by his record

// The level before the first of the first fifty that has no star.
int64_t getCurrStage2();

// What a lesson waits for, in the scene: a swipe, or a tap where both points are one.
struct Gesture {
    Vec2 from, to;
};
std::optional<Gesture> awaitedGesture();

}  // namespace puzzle
