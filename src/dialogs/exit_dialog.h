// The question before the return key closes the game. Only the builds of some channels ask it. In all others the return
// key never closes the game.
#pragma once

void CloseGameTip();  // opens the question, or closes it if it is open

void loadExitDialog();
