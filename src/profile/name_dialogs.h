// The dialogs in which players change their name and portrait or enter a gift code.
#pragma once

#include "runtime/slot.h"

void CreatePlayerTip();
void openAvatarDialog();
int64_t renamePrice();  // the price of the next change of name, in diamonds
void gui3504Init();     // opens the dialog for gift codes

// Open the match-3 mode's dialogs for the player's name and for their portrait.
void Login11_init();
void Login12_init();
// Called when a new player of the match-3 mode has chosen a name, so that the lessons continue.
inline Slot<> setNameCallback3;

void loadNameDialogs();
