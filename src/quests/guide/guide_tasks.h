// The growth road (成长之路): the chain of tasks that the guide leads through, and the reward boxes along it.
#pragma once

#include "quests/task_lists.h"

// True once the task's stage is cleared; before, the task can't be accepted or claimed.
bool stageIsCleared(const GuideTask& task);
// True if the army has fallen back behind the stage that the current step needs. This can happen at the first guard
// boss and at the return to the city.
bool runHasFallenBack();
// Returns the first task whose reward hasn't been claimed, else the last task; nothing if the player has no tasks.
std::optional<GuideTask> getCurrentGuideTaskTable();

struct GuideProgress {
    int64_t tasks = 0, boxes = 0;  // numbers of claimed tasks and boxes; boxes are claimed in order

    bool allBoxesTaken() const;
    bool boxIsReady() const;  // true if the next box can be claimed
};
GuideProgress guideProgress();
