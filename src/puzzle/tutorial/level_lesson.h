// Leads the player through the steps of a lesson, inside its level. It ends with the level's screen.
#pragma once

#include "puzzle/level/level_screen.h"
#include "puzzle/tutorial/overlay.h"

namespace puzzle {

class LevelLesson : public RookieLayer {
public:
    LevelLesson(LevelScreen& screen, const Lesson& lesson);
    void hear(Moment moment);
    void hear(Hook hook);
    std::string currRookieStep2() const { return steps.empty() ? "" : steps.front()->id; }

private:
    void goOn();
    void stepDone();
    void finish();
    void skip();
    bool canBeDone(const LessonStep& step) const;

    void show(const LessonStep& step);
    void liftCells(const LessonStep& step);
    void liftTopBar();
    void showGoalTip(const std::string& text);
    void showPropGift();
    void showSkipButton();
    Booster booster() const { return Booster(screen.level.items.front() - FIRST_BOOSTER_ITEM); }

    LevelScreen& screen;
    const Lesson& lesson;
    std::deque<const LessonStep*> steps;  // the steps left; the first one is shown or comes next
    enum { BeforeStart, Waiting, Showing } state = BeforeStart;
    bool eventCame = false;
};

}  // namespace puzzle
