// Raising a home dungeon by a level: the question, or the conditions that are still to be met.
#pragma once

void askToUpgradeDungeon(int64_t dungeon);
void showUpgradeConditions(int64_t dungeon);
