// The gold mine's dialogs: its three tracks of levels, and its overseers.
#pragma once

#include "home/mine/mine_rules.h"

int64_t mineLevel(MineTrack track);  // 1 while the mine is shut

void SMGui22_01();  // the tracks
void SMGui22_03();  // the overseers

void loadMineDialogs();
