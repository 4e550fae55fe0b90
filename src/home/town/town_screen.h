// The town: its street, and the home dungeons beneath it.
#pragma once

// Switches to its scene and sets `gui01_Table->isHome`. `ready` runs once the town is on the screen.
void gui01_init(std::function<void()> ready = {});

// To the main screen; `ready` runs once it stands. That has a guide of its own, and a player follows one at a time: a
// pupil of the town is asked first, and then begins there anew.
void marchOff(std::function<void()> ready = {});
// Whoever has been there finds the way back on the main screen.
bool knowsTown();

// These three do nothing while the town isn't shown.
void quickMoveToDungeon(int64_t dungeon = 1001, bool instant = false);
void quickBackToMainScene();
void showBuilding(int building);  // in the middle of the street, as far as that can be panned

// From any screen to the first dungeon in which a chest waits.
void QVMenu0101_03();

// Slowly, as a story would show it, and also where the dungeons are still shut.
enum class TownDepth { Street, LastCave };
void glideThroughTown(TownDepth to, double seconds);
