// The question before the game is left with the return key. Only the builds of some channels ask it; in the others
// that key never leaves the game.
#pragma once

void CloseGameTip();  // opens the question, or takes an open one back

void loadExitDialog();
