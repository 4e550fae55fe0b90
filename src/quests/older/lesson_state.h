// How far the older lessons are, and what they are told and asked by data that knows none of their screens.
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
    LESSON_BACK_TO_FRONT = 9991113,
    LESSON_ARENA_RIVAL = 9991137,
};

struct LessonState {
    int64_t currRookieStep = 0;  // the last that has run; it stays when its lesson is over
    int64_t nextStep = 0;        // runs when the town opens
};
inline Declared<LessonState> lessonTable;
inline bool lessonIsAt(int64_t step) { return lessonTable->currRookieStep == step; }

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

// ---- lessons.cpp fills these in
inline std::function<void(LessonEvent)> tellLesson = [](LessonEvent) {};
// The hero who comes first in lists while a lesson leads; 0 for nobody.
inline std::function<int64_t()> chosenCardOfLesson = [] { return 0; };
