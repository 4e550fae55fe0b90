// The window of a dungeon's boss, whom the player has summoned with the magic mirror in that dungeon. It offers the
// ways to defeat the boss.
#pragma once

#include "host/value.h"

void showDungeonBoss(int64_t dungeon);
void showMirrorInfo();
void fightDungeonBoss(const Value& readyGo);  // starts the fight; `readyGo` is the server's answer that allows it
