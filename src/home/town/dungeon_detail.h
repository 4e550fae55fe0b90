// The panel of a home dungeon: its four heroes, what they earn together, and its three enemies.
#pragma once

void gui04_1Init(int64_t dungeon);
void closeDungeonDetail();
void enterDungeon(int64_t dungeon);  // opens the panel, or says why the dungeon is shut
// Starts a kill if the dungeon has the heroes and the player the price.
void attackInDungeon(int64_t dungeon, int64_t enemy);
