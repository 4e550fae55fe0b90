// What client and server both know of the older lessons: the values of `RookieStepNew`, and the heroes that they use.
#pragma once

#include "profile/basic_record.h"

// Each is reached by the deed that its name tells.
enum LessonMark : int64_t {
    MARK_NAMED = 9991000,
    MARK_TASK_CLAIMED = 9991046,
    MARK_EXPERIENCE_USED = 9991062,
    MARK_FIRST_KILL_BEGUN = 9991091,
    MARK_FIRST_KILL_COLLECTED = 9991093,
    MARK_SECOND_KILL_BEGUN = 9991094,
    MARK_SECOND_KILL_COLLECTED = 9991101,
    MARK_THIRD_KILL_BEGUN = 9991102,
    MARK_DEEP_CAVE_UNLOCKED = 9991103,
    MARK_DEEP_KILL_BEGUN = 9991107,
    MARK_DRAGON_STRUCK = 9991109,
    MARK_DEEP_KILL_COLLECTED = 9991110,
    MARK_DUNGEONS_LEARNT = 9991111,
    MARK_MONTH_CARD_SEEN = 9991144,
};

// In the order in which the player gains them, at the star at which they come.
constexpr int64_t LESSON_FIRST_HERO = 50200024, LESSON_DRAWN_HERO = 50300005, LESSON_THIRD_HERO = 50200020,
                  LESSON_FOURTH_HERO = 50100011;
constexpr int64_t LAST_LESSON_STAGE = 1034;                     // its key
constexpr int64_t LESSON_CAVE = 1001, LESSON_DEEP_CAVE = 1002;  // the dungeons in which he learns to fight
constexpr int64_t LESSON_SKILL_LEVEL = 3;                       // to which the first hero's stunt is raised

// While his live guide hasn't begun.
inline bool takesLessons(const BasicRecord& player) { return player.RookieStep == 0 && player.RookieStepNew != 0; }
// Who has begun in the town: experience raises his role level, as returns to the city do.
inline bool growsInTown(const BasicRecord& player) { return player.RookieStepNew != 0; }
