// What the chapter map does for the older lessons: it begins the one that belongs to the furthest stage, and announces
// what has opened.
#pragma once

#include "engine/node.h"

// On each opening. With `passed` the chapter's end is celebrated first, and `runAfterChapterGuide` follows that.
void runChapterMapGuide(Node& map, bool passed);
bool runAfterChapterGuide();  // false where no lesson belongs to the new chapter's first stage

// Announces feature 1 to 12 over the map, once for each player, and then calls `then`; at once if he has seen it.
void ShowModuleOpenLayer(Node& map, std::function<void()> then, int module = 1);

// On the stages that are still to be won and open something.
void showFeatureTag(Node& stageCell, int64_t mission);
// The buttons that tell of the dungeons and of the seal, for the first four chapters.
NodePtr makeChapterHints();

void loadChapterLessons();
