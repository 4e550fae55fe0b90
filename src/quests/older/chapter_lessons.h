// The chapter map begins the older lesson that belongs to the furthest stage.
#pragma once

#include "engine/node.h"

// On each opening. With `passed` the chapter's end is celebrated first, and `runAfterChapterGuide` follows that.
void runChapterMapGuide(Node& map, bool passed);
bool runAfterChapterGuide();  // false where no lesson belongs to the new chapter's first stage
