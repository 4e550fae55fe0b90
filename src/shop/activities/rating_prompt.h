// Asks the player to rate the game in its store, for diamonds.
#pragma once

// Once a day, until he has been paid for the version in the store.
bool IsCanShowEvaluateLayer();
// Only where that holds and the device has such a store. `mode` 1 or 2 chooses the picture.
void gui75Init(int mode = 1);
void showEvaluateLayer(int mode);  // whatever the rules say
