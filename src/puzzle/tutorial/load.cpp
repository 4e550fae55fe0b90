// Sets up the match-3 mode's lessons and cut-scenes at the start.
#include "engine/director.h"
#include "puzzle/tutorial/story.h"
#include "runtime/openers.h"

namespace puzzle {

void loadTutorial() {
    bindOpener("ReviewCGAnimation", [](const Words&) {
        ResetCGAnimation();
        ReviewCGAnimation();
    });
    bindOpener("playSplashAnimation", [](const Words&) { playSplashAnimation(*director().scene(), {}); });
    // Plays the dialogue of a level. The opener's values are the level, and 1 or 2 for the list of dialogues.
    bindOpener("playDialogue",
               [](const Words& values) { playDialogue(wordNumber(values, 1, 1002), wordNumber(values, 2, 1) == 1); });
}

}  // namespace puzzle
