// The town: its street, and the dungeons below it.
#pragma once

// Opens the town and sets `gui01_Table->isHome`. `ready` is called when the town is on the screen.
void gui01_init(std::function<void()> ready = {});

// Leads from the town to the main screen; `ready` is called when that is complete. The main screen has a guide of its
// own, and a player follows only one tutorial. Players who take the town's lessons are asked first, and then begin the
// guide from its start.
void marchOff(std::function<void()> ready = {});
// True if the player has been in the town. The main screen then has a button that leads back.
bool knowsTown();

// Scroll the town to a dungeon, back to the street, or to a building. They do nothing while the town isn't shown.
void quickMoveToDungeon(int64_t dungeon = 1001, bool instant = false);
void quickBackToMainScene();
void showBuilding(int building);  // scrolls the street until the building is in the middle, as far as possible

// Leads from any screen to the first dungeon with a chest.
void QVMenu0101_03();

// Scrolls the town slowly while a story is told, even to dungeons that are still locked.
enum class TownDepth { Street, LastCave };
void glideThroughTown(TownDepth to, double seconds);
