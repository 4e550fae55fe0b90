// The boss whom the mirror of a home dungeon has summoned: who he is, and the ways to beat him.
#pragma once

#include "host/value.h"

void showDungeonBoss(int64_t dungeon);
void showMirrorInfo();
void fightDungeonBoss(const Value& readyGo);  // with the server's answer that allows it
