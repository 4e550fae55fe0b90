// The older lessons, as the screens see them. They lead a player through town and campaign for as long as the live
// guide hasn't begun, and share nothing with it but their looks.
//
// A lesson is a chain of steps (lesson_scripts.cpp), each a dialogue or a finger on a control. The control accepts the
// tap by calling `RunRookieAtferMn`; one that refuses, for want of coins, say, ends the lesson and frees the player.
// The chapter map begins it again for as long as there is something to learn.
#pragma once

#include "quests/older/lesson_state.h"

// False, and nothing happens, for a player of the live guide and for an id that is no step; with `onlyIfNew` also where
// this device has seen him reach it.
bool RunGuideStep(int64_t step, bool onlyIfNew = false);
void resumeLessonInTown();

bool lessonIsLeading();  // it speaks, points, or is on its way to the town
// These hold only while it leads, so nothing is left over from a lesson that was broken off.
bool lessonHoldsDungeon(int64_t dungeon);  // its idle enemies keep still
bool lessonLocksFormation();               // nobody may be taken off the field

void loadLessons();
