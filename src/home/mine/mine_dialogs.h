// The gold mine's dialogs: its three tracks of levels, and its overseers.
#pragma once

#include "home/mine/mine_rules.h"

int64_t mineLevel(MineTrack track);  // the level of a track; 1 while the mine is closed

void SMGui22_01();  // opens the dialog with the tracks
void SMGui22_03();  // opens the dialog with the overseers

void loadMineDialogs();
