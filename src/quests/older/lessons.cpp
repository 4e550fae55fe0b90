#include "quests/older/lessons.h"

#include "quests/older/lesson_scripts.h"
#include "quests/older/local_progress.h"
#include "quests/older/story_bubble.h"

namespace {

const LessonStep* findStep(int64_t id) {
    const auto found = RookieStepNew().find(id);
    return found == RookieStepNew().end() ? nullptr : &found->second;
}

const LessonStep* leadingStep() { return lessonIsLeading() ? findStep(lessonTable->currRookieStep) : nullptr; }

// Called when the player has read the step's dialogue, or when its control has accepted the tap.
void finishStep(const LessonStep& step) {
    if (step.afterwards) step.afterwards();
    if (step.confirmation) ShowFingerTips({.control = *step.confirmation}, {});
    if (step.awaited == LessonEvent::None && !step.goesOnInTown) RunGuideStep(step.next);
}

}  // namespace

bool RunGuideStep(int64_t id, bool onlyIfNew) {
    const LessonStep* step = findStep(id);
    if (!step || !CheckIsNewRookie() || (onlyIfNew && GetRookieLocal() >= id)) return false;
    CloseFingerLayer();
    closeStoryBubble();
    *lessonTable = {id, step->goesOnInTown ? step->next : 0};
    if (step->beforehand) step->beforehand();
    if (const int64_t instead = step->detour()) RunGuideStep(instead);
    else if (step->dialogue) ShowDialogTips(step->dialogue, [step] { finishStep(*step); });
    else if (step->finger) ShowFingerTips(*step->finger, [step] { finishStep(*step); });
    else finishStep(*step);
    if (lessonIsAt(id) && step->watchesNeed)
        watchUnderFinger([step] { return step->detour() != 0; }, [step] { RunGuideStep(step->detour()); });
    return true;
}

void resumeLessonInTown() { RunGuideStep(std::exchange(lessonTable->nextStep, 0)); }

bool lessonIsLeading() { return lessonTable->nextStep || lessonPoints() || storyIsTold(); }

bool lessonHoldsDungeon(int64_t dungeon) {
    const LessonStep* step = leadingStep();
    return step && step->dungeonStop == dungeon;
}

bool lessonLocksFormation() {
    const LessonStep* step = leadingStep();
    return step && step->locksFormation;
}

void loadLessons() {
    tellLesson = [](LessonEvent event) {
        if (const LessonStep* step = findStep(lessonTable->currRookieStep); step && step->awaited == event)
            RunGuideStep(step->next);
    };
    chosenCardOfLesson = [] {
        const LessonStep* step = leadingStep();
        return step ? step->chooseCard : 0;
    };
}
