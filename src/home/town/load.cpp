// Sets up the town and its home dungeons at the start.
#include "home/town/dungeon_mgr.h"

void loadTown() { loadDungeonMgr(); }
