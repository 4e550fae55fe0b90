// The older lessons, as the screens see them. They lead a player through town and campaign for as long as the live
// guide hasn't begun, and share nothing with it but their looks.
//
// A lesson is a chain of steps (lesson_scripts.cpp), each a dialogue or a finger on a control. The control accepts the
// tap by calling `RunRookieAtferMn`; one that refuses, for want of coins, say, ends the lesson and frees the player.
// The chapter map begins it again for as long as there is something to learn.
#pragma once

#include "runtime/declared.h"

// Steps at which a screen behaves in a way of its own.
enum LessonStepId : int64_t {
    LESSON_QUALITY_UP = 9991020,
    LESSON_SOUL_LEVEL = 9991029,
    LESSON_TASK_GO_TO = 99910461,
    LESSON_STAR_UP = 9991056,
    LESSON_FEED = 9991066,
    LESSON_FED = 9991067,
    LESSON_SKILL_UP = 9991076,
    LESSON_TAP_ENEMY = 9991092,
    LESSON_TO_CHESTS = 9991100,
    LESSON_ARENA_RIVAL = 9991137,
};

struct LessonState {
    int64_t currRookieStep = 0;  // the last that has run; it stays when its lesson is over
    int64_t nextStep = 0;        // runs when the town opens
};
inline Declared<LessonState> lessonTable;
inline bool lessonIsAt(int64_t step) { return lessonTable->currRookieStep == step; }

// False, and nothing happens, for a player of the live guide and for an id that is no step; with `onlyIfNew` also where
// this device has seen him reach it.
bool RunGuideStep(int64_t step, bool onlyIfNew = false);

// What a step may wait for once its control was tapped.
enum class LessonEvent {
    None,
    RewardsClosed,
    ComparisonClosed,
    SoulSeen,
    SkillRaised,
    PieceRaised,
    DungeonAnswered,
    OpeningRewardClosed,
    DragonGone,
    ArenaShown,
};
void tellLesson(LessonEvent event);
void resumeLessonInTown();

bool lessonIsLeading();  // it speaks, points, or is on its way to the town
// These hold only while it leads, so nothing is left over from a lesson that was broken off.
int64_t chosenCardOfLesson();              // the hero who comes first in lists; 0 for none
bool lessonHoldsDungeon(int64_t dungeon);  // its idle enemies keep still
bool lessonLocksFormation();               // nobody may be taken off the field
