// The window of a dungeon: its four heroes, their income, and its three enemies.
#pragma once

void gui04_1Init(int64_t dungeon);
void closeDungeonDetail();
void enterDungeon(int64_t dungeon);  // opens the window, or says why the dungeon is closed
// Starts an attack if the dungeon has enough heroes and the player can pay for it.
void attackInDungeon(int64_t dungeon, int64_t enemy);
