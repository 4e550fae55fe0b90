// The town's lessons, as the screens see them. They lead new players through town and campaign until the main screen's
// guide begins. The two tutorials only look alike and share no code.
//
// A lesson is a chain of steps (lesson_scripts.cpp). Each step is a dialogue or a finger that points at a control. The
// control accepts the tap by calling `RunRookieAtferMn`. If the control refuses, for example because coins are missing,
// the lesson ends and the player is free. The chapter map starts the lesson again as long as there is something to
// learn.
#pragma once

#include "quests/older/lesson_state.h"

// Runs a step. Returns false and does nothing if the player follows the main screen's guide, or if the id isn't a step.
// With `onlyIfNew` it also does nothing if this device has recorded the step before.
bool RunGuideStep(int64_t step, bool onlyIfNew = false);
void resumeLessonInTown();

bool lessonIsLeading();  // true while the lesson shows a dialogue or a finger, or is about to continue in the town
// Restrictions by the current lesson. They end with the lesson, even if it is interrupted.
bool lessonHoldsDungeon(int64_t dungeon);  // true if the enemies in that dungeon may not attack
bool lessonLocksFormation();               // true if no hero may be removed from the formation

void loadLessons();
