// The level map, the home of the match-3 mode.
#pragma once

namespace puzzle {

// Opens the match-3 mode after a login. A new player chooses a name first.
void enterPuzzleMode();

// Opens the map at the player's ship, or at `target`: a level, or an activity, whose window opens. With `probe` the
// ship first flies to the level that has just been opened.
void gui27Init(bool probe = false, int64_t target = 0);
bool isMapOpen();

// Shows on the map that the player has skipped the furthest level.
void JumpNewGateWay();
// Redraws the open map after the server has replaced the player's data.
void freshGui27TableView();

void loadMapScreen();

}  // namespace puzzle
