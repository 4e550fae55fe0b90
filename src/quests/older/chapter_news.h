// Announcements on the chapter map for beginners: a feature has opened, or will open at a later stage.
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

// Announces feature 1 to 12 over the map, once for each player, and then calls `then`. If the player has seen the
// announcement, `then` is called at once.
void ShowModuleOpenLayer(Node& map, std::function<void()> then, int module = 1);

// Marks a stage that will open a feature when it is won.
void showFeatureTag(Node& stageCell, int64_t mission);
// Creates the buttons that explain the dungeons and the seal. They are shown in the first four chapters.
NodePtr makeChapterHints();

void loadChapterNews();
