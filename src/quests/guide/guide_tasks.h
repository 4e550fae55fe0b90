// The growth road: the chain of tasks that the guide walks through, and the boxes along it.
#pragma once

#include "quests/task_lists.h"

bool stageIsCleared(const GuideTask& task);  // until then it can neither be accepted nor claimed
// The first guard boss and the return to the city lie behind a stage, and a run that is beaten falls back.
bool runHasFallenBack();
// The first whose reward hasn't been taken, else the last; none for a player without any.
std::optional<GuideTask> getCurrentGuideTaskTable();

struct GuideProgress {
    int64_t tasks = 0, boxes = 0;  // claimed ones; boxes go in their order

    bool allBoxesTaken() const;
    bool boxIsReady() const;  // the next one
};
GuideProgress guideProgress();
