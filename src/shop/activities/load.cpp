// Registers the screens of activities at startup, so that tests and tours (scripted runs through the game) can open
// them by name.
#include "runtime/openers.h"
#include "shop/activities/activity_screens.h"
#include "shop/activities/pick_one.h"
#include "shop/activities/rating_prompt.h"

void loadActivities() {
    bindOpener("gui71Init", [](const Words& values) { gui71Init(int(wordNumber(values, 1))); });
    bindOpener("gui7120Init", [](const Words& values) { gui7120Init(int(wordNumber(values, 1))); });
    bindOpener("gui36Init", [](const Words&) { gui36Init(); });
    bindOpener("gui72Init", [](const Words&) { gui72Init(); });
    bindOpener("gui7202Init",
               [](const Words& values) { gui7202Init(int(wordNumber(values, 1, 1)), int(wordNumber(values, 2, 1))); });
    bindOpener("gui7210Init", [](const Words& values) { gui7210Init(int(wordNumber(values, 1, 1))); });
    bindOpener("gui76Init", [](const Words&) { gui76Init(); });
    bindOpener("gui7113Init", [](const Words&) { gui7113Init(*readRewards("510018*10 510056*10 510059*10")); });
    bindOpener("gui75Init", [](const Words& values) { showEvaluateLayer(int(wordNumber(values, 1, 1))); });
}
