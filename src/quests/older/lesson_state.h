// The state of the town's lessons. Other code uses the callbacks below to tell a lesson what has happened, or to ask
// for the lesson's hero. So it doesn't depend on the lessons' screens.
#pragma once

#include "runtime/declared.h"

// Steps of the town's lessons during which a screen behaves differently.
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
    int64_t currRookieStep = 0;  // the last step that has run; it stays after the lesson has ended
    int64_t nextStep = 0;        // the step that runs when the town opens
};
inline Declared<LessonState> lessonTable;
inline bool lessonIsAt(int64_t step) { return lessonTable->currRookieStep == step; }

// The events that a lesson's step can wait for after the player has tapped its button.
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

// ---- Callbacks for the lessons, which lessons.cpp sets
inline std::function<void(LessonEvent)> tellLesson = [](LessonEvent) {};
// The hero who is shown first in lists while a lesson runs; 0 for none.
inline std::function<int64_t()> chosenCardOfLesson = [] { return 0; };
