// Connects the tutorials of levels with the screens in which they run: the level and its entry popup.
#pragma once

#include "engine/geometry.h"
#include "puzzle/rules/events.h"
#include "puzzle/rules/lessons.h"

class Node;
class View;

namespace puzzle {

class LevelScreen;

// False if tutorials, dialogues and the opening story are switched off, as in tours and tests that aren't `guided`.
bool ENABLE_ROOKIE2();

// Returns the pieces that the tutorial fixes in this level, or null if the player has done the tutorial already. The
// level needs them before its board is set up.
const Script* checkRookieStage2(int64_t wayPoint);
// Starts the level's tutorial, if there is one, in the level's new screen. `tools` are the items chosen before the
// level.
void attachLesson(LevelScreen& screen, const std::vector<int64_t>& tools);
void attachPopupLesson(View& entryPopup, int64_t wayPoint);
bool IsTimerRookieStages(int64_t wayPoint);  // true for the timed level whose clock starts after its tutorial

enum class Moment { Started, PieceChosen, Swapped, BoosterPressed, BoosterUsed, AtRest, Passed };
enum class PopupMoment { PropToggled, StartPressed };
void RookieGuider2(Moment moment);
void RookieGuider2(Hook hook);
void RookieGuider2(PopupMoment moment);

// True while a tutorial covers the screen. Then there are no hints, no praise and no return key, and the clock stands
// still.
bool checkIsRookieStep();
// True if a tutorial covers this button. A finger may have been on the button since before the tutorial, so the button
// can still be released.
bool isCoveredByLesson(const Node& button);
bool IsInRookie2();  // true if the player's record says that they are a beginner

// Returns the level before the first one that the player has won no star in. Looks at the first fifty levels.
int64_t getCurrStage2();

// The gesture that a tutorial waits for, in points of the scene: a swipe, or a tap if both points are the same.
struct Gesture {
    Vec2 from, to;
};
std::optional<Gesture> awaitedGesture();

}  // namespace puzzle
