// The screen on which a new player chooses his name and portrait before he first enters the game.
#pragma once

// Opens it over the login scene. Nothing happens while it stands or once the game has been entered.
void selectHeadScene();

void loadFirstLogin();
