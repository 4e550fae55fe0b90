// Constants of the town's lessons that client and server share: values of `RookieStepNew`, and the heroes that the
// lessons use.
#pragma once

#include "profile/basic_record.h"

// How far a player has come in the town's lessons. A value is reached when the player has done what its name says.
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

// The heroes that the lessons give to the player, in this order. The ids contain the number of stars at that time.
constexpr int64_t LESSON_FIRST_HERO = 50200024, LESSON_DRAWN_HERO = 50300005, LESSON_THIRD_HERO = 50200020,
                  LESSON_FOURTH_HERO = 50100011;
constexpr int64_t LAST_LESSON_STAGE = 1034;                     // key of the last stage with a lesson
constexpr int64_t LESSON_CAVE = 1001, LESSON_DEEP_CAVE = 1002;  // the dungeons in which the lessons teach fighting
constexpr int64_t LESSON_SKILL_LEVEL = 3;                       // the level to which the first hero's stunt is raised

// True for a new player, whom the game asks for a name before anything else.
inline bool isUnnamed(const BasicRecord& player) { return player.RookieStep == 0 && player.RookieStepNew == 0; }
// True if the player takes the town's lessons, because the main screen's guide hasn't begun.
inline bool takesLessons(const BasicRecord& player) { return player.RookieStep == 0 && player.RookieStepNew != 0; }
// True for players who began in the town. Their role level rises with experience as well as with returns to the city.
inline bool growsInTown(const BasicRecord& player) { return player.RookieStepNew != 0; }
