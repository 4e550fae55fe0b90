// Windows for upgrading a dungeon: the question before it, or the conditions that aren't met yet.
#pragma once

void askToUpgradeDungeon(int64_t dungeon);
void showUpgradeConditions(int64_t dungeon);
