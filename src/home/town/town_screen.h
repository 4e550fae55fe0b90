// The town: its street, and the home dungeons beneath it.
#pragma once

// Switches to its scene and sets `gui01_Table->isHome`. `ready` runs once the town is on the screen.
void gui01_init(std::function<void()> ready = {});

// These three do nothing while the town isn't shown.
void quickMoveToDungeon(int64_t dungeon = 1001, bool instant = false);
void quickBackToMainScene();
void showBuilding(int building);  // in the middle of the street, as far as that can be panned

// From any screen to the first dungeon in which a chest waits.
void QVMenu0101_03();

// Slowly, as a story would show it, and also where the dungeons are still shut.
enum class TownDepth { Street, LastCave };
void glideThroughTown(TownDepth to, double seconds);
