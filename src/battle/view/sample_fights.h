// Openers of the fights' screens. Where a mode's fight counts, they ask the server for it as the mode's screen would.
//
//   open BattleInfoLayer_init trial 100021      also: tower FLOOR, arena, boss
//   open gui03_init campaign 100103             also: trial ID, tower FLOOR, friend, replay
#pragma once

void loadSampleFights();
