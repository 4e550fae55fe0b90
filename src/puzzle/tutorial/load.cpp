// Registers the match-3 mode's cut-scenes and dialogues at startup, so that tours and tests can open them by name.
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
    // Plays the dialogue of a level. The arguments are the level's number, and 1 or 2 for the list of dialogues.
    bindOpener("playDialogue",
               [](const Words& values) { playDialogue(wordNumber(values, 1, 1002), wordNumber(values, 2, 1) == 1); });
}

}  // namespace puzzle
