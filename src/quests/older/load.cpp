// Registers the town's screens for tasks and lessons at startup, and the functions that tell a lesson what the player
// has done.
#include "quests/older/chapter_news.h"
#include "quests/older/feature_preview.h"
#include "quests/older/lessons.h"
#include "quests/older/older_tasks.h"
#include "quests/older/story_bubble.h"
#include "runtime/openers.h"

void loadOlderQuests() {
    loadChapterNews();
    loadLessons();
    bindOpener("gui15Init", [](const Words& values) { gui15Init(int(wordNumber(values, 1, 1))); });
    bindOpener("gui37Init", [](const Words& values) { gui37Init(int(wordNumber(values, 1))); });
    bindOpener("RunGuideStep", [](const Words& values) { RunGuideStep(wordNumber(values, 1, 9991000)); });
    bindOpener("ShowDialogTips",
               [](const Words& values) { ShowDialogTips(wordNumber(values, 1, 20002), {}, {.force = true}); });
}
