// Around the opening of a home dungeon: what it will give, what it has given, and where the heroes for it come from.
#pragma once

void previewOpeningReward(int64_t dungeon);
// Kinds 1 to 6 are the dungeons' rows; 8 ends the older lessons. It only shows what the server has given.
void ShowRookieFinishedTip(int kind);

void showHeroSources();
void goToMoreHeroes();  // the first-recharge gift while it waits, else the chests
