// The screen on which new players choose their name and portrait before they first enter the game.
#pragma once

// Opens the screen for name and portrait over the login scene if a new player's data has arrived. Otherwise, or if the
// screen is already open, does nothing.
void selectHeadScene();
// Opens the screen for name and portrait. If the player uses a chat account, first waits up to three seconds for its
// portrait.
void askForNameAndFace();
