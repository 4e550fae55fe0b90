// The window of a boss that a dungeon's mirror has summoned, with the ways to defeat it.
#pragma once

#include "host/value.h"

void showDungeonBoss(int64_t dungeon);
void showMirrorInfo();
void fightDungeonBoss(const Value& readyGo);  // starts the fight; `readyGo` is the server's answer that allows it
