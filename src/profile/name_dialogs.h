// The dialogs in which a player changes his name and portrait or enters a redeem code.
#pragma once

#include "runtime/slot.h"

void CreatePlayerTip();
void openAvatarDialog();
int64_t renamePrice();  // diamonds for the next change of the player's name
void gui3504Init();     // redeem codes

// The older ones, of the puzzle mode.
void Login11_init();
void Login12_init();
// The puzzle mode's guide goes on when a new player has chosen his name there.
inline Slot<> setNameCallback3;

void loadNameDialogs();
