// The screen on which a new player chooses his name and portrait before he first enters the game.
#pragma once

// Opens it over the login scene, for a new player whose data has arrived. Nothing happens at any other time, or while
// it stands.
void selectHeadScene();
// At once, or for a chat account when its portrait has been fetched; it doesn't wait long for that.
void askForNameAndFace();
