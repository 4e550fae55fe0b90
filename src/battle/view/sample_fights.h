// Commands with which tours (scripts that play the game) and tests open fights. If the fights of a mode count, the
// command asks the server for one, as the mode's screen does.
//
//   open BattleInfoLayer_init trial 100021      also: tower FLOOR, arena, boss
//   open gui03_init campaign 100103             also: trial ID, tower FLOOR, friend, replay
#pragma once

void loadSampleFights();
