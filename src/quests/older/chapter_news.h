// What the chapter map tells a beginner of features: that one has opened, and where the next ones wait.
#pragma once

#include "engine/node.h"

enum OpenedModule {
    MODULE_ACHIEVEMENTS = 1,
    MODULE_DUNGEONS = 3,
    MODULE_ARENA = 5,
    MODULE_SWEEP,
    MODULE_DAILY_TASKS,
    MODULE_DRAGON_SOUL = 9,
};

// Announces feature 1 to 12 over the map, once for each player, and then calls `then`; at once if he has seen it.
void ShowModuleOpenLayer(Node& map, std::function<void()> then, int module = 1);

// On the stages that are still to be won and open something.
void showFeatureTag(Node& stageCell, int64_t mission);
// The buttons that tell of the dungeons and of the seal, for the first four chapters.
NodePtr makeChapterHints();

void loadChapterNews();
