// The screen on which new players choose their name and portrait before they first enter the game.
#pragma once

// Opens this screen over the login scene if a new player's data has arrived. Otherwise, or if the screen is already
// open, does nothing.
void selectHeadScene();
// Opens this screen at once. For a chat account, waits up to three seconds for its portrait.
void askForNameAndFace();
