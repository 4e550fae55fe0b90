// A dialog that asks the player to rate the game in its store, for diamonds.
#pragma once

// True if the game may ask the player for a rating: once a day, until they have been paid for rating the current
// version.
bool IsCanShowEvaluateLayer();
// Opens the dialog if `IsCanShowEvaluateLayer` is true and the device has an app store. `mode` 1 or 2 selects the
// picture.
void gui75Init(int mode = 1);
void showEvaluateLayer(int mode);  // opens the dialog without checking whether the player may be asked
