// The gold mine's dialogs. One raises the levels of the overseers, the output and the store, the other shows the
// overseers.
#pragma once

#include "home/mine/mine_rules.h"

int64_t mineLevel(MineTrack track);  // the level of the overseers, the output or the store; 1 while the mine is closed

void SMGui22_01();  // opens the dialog that raises the mine's levels
void SMGui22_03();  // opens the dialog with the heroes who oversee the mine

void loadMineDialogs();
