// A dialog that asks the player to rate the game in its store, for diamonds.
#pragma once

// True once a day, until the player has been paid for rating the current version.
bool IsCanShowEvaluateLayer();
// Opens the dialog if `IsCanShowEvaluateLayer` is true and the device has such a store. `mode` 1 or 2 selects the
// picture.
void gui75Init(int mode = 1);
void showEvaluateLayer(int mode);  // opens the dialog in any case
