// The town's list of heroes: those that the player has, and those that can still be won.
#pragma once

// Opens the list. If `pick` is given, a tap on a hero closes the list and passes the hero to `pick`; practising heroes
// aren't listed.
void gui07Init(std::function<void(int64_t hero)> pick = {});
// The player's heroes in the order of the open list, for pages that lead from hero to hero; empty while the list is
// closed.
std::vector<int64_t> listedHeroes();

void loadHeroList();
