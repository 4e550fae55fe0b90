// Starts the town's lessons on the chapter map, and leads back to them after a login. The lesson depends on the
// furthest stage that the player has reached.
#pragma once

#include "engine/node.h"

// Called whenever the map opens. If `passed`, the end of the chapter is celebrated first, and `runAfterChapterGuide`
// follows.
void runChapterMapGuide(Node& map, bool passed);
bool runAfterChapterGuide();  // returns false if no lesson belongs to the first stage of the new chapter

// Points to the lesson that a login has interrupted: to its building in the town, or to the campaign, where the chapter
// map starts it again. The player may also do something else first.
void showWayToLessons();
