// Windows around the opening of a dungeon: the expected reward, the reward, and where the player gets heroes for it.
#pragma once

void previewOpeningReward(int64_t dungeon);
// Shows a reward that the server has already given. Kinds 1 to 6 are the dungeons, 8 is the end of the town's lessons.
void ShowRookieFinishedTip(int kind);

void showHeroSources();
void goToMoreHeroes();  // opens the gift for the first recharge if it is available, else the hero chests
