// Openers for the screens of fights, for tours and tests. If the fight of a mode counts, they ask the server for it, as
// the mode's screen does.
//
//   open BattleInfoLayer_init trial 100021      also: tower FLOOR, arena, boss
//   open gui03_init campaign 100103             also: trial ID, tower FLOOR, friend, replay
#pragma once

void loadSampleFights();
