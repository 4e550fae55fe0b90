// The scripts of the town's lessons: the contents of each step, and the step that follows.
#pragma once

#include "home/town/buildings.h"
#include "quests/older/lesson_finger.h"
#include "quests/older/lessons.h"

struct LessonStep {
    int64_t dialogue = 0;  // number of the dialogue that the step shows; 0 if it shows a finger or nothing
    std::optional<LessonFinger> finger;
    std::optional<LessonControl> confirmation;  // the button to tap in the question that the finger's control opens

    int64_t next = 0;  // the following step; 0 ends the lesson
    LessonEvent awaited = LessonEvent::None;
    bool goesOnInTown = false;

    struct Detour {
        int64_t step;
        std::function<bool()> isDue;
    };
    std::vector<Detour> detours;
    // Returns the id of the step that runs instead of this one: the first detour whose condition is met. Returns 0 if
    // there is none.
    int64_t detour() const;
    bool watchesNeed = false;  // if true, the detours are also checked while the step's finger is shown

    std::function<void()> beforehand, afterwards;
    int64_t chooseCard = 0, dungeonStop = 0;
    bool locksFormation = false;

    // ---- Functions with which the scripts are written
    LessonStep& then(int64_t step) { return next = step, *this; }
    LessonStep& on(LessonEvent event, int64_t step) { return awaited = event, then(step); }
    LessonStep& inTown(int64_t step) { return goesOnInTown = true, then(step); }
    LessonStep& skipTo(int64_t step, std::function<bool()> when) { return detours.push_back({step, when}), *this; }
    LessonStep& asSoonAsSo() { return watchesNeed = true, *this; }
    LessonStep& confirming(LessonControl control) { return confirmation = control, *this; }
    LessonStep& first(std::function<void()> action) { return beforehand = action, *this; }
    LessonStep& last(std::function<void()> action) { return afterwards = action, *this; }
    LessonStep& choosing(int64_t hero) { return chooseCard = hero, *this; }
    LessonStep& holding(int64_t dungeon) { return dungeonStop = dungeon, *this; }
    LessonStep& locked() { return locksFormation = true, *this; }
    LessonStep& hinting(const char* words) { return finger->hint = words, *this; }
    LessonStep& repeatedly(int taps) { return finger->persists = true, finger->needTouch = taps, *this; }
};

// All steps by their ids. A step that was inserted later has eight digits: those of the step before it and one more.
const std::map<int64_t, LessonStep>& RookieStepNew();

// Buttons of the town that the lessons point at.
LessonControl campaignGate();
LessonControl dungeonGate();
namespace lesson {
LessonControl building(Building which);
}
