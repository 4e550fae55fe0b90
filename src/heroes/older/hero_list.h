// The older list of heroes: all that the player has and those he can still get.
#pragma once

// With `pick` a tap on a hero closes the list and hands him over; those who practise are then left out.
void gui07Init(std::function<void(int64_t hero)> pick = {});
// The player's heroes as it lists them, for the screens that leaf through them; none while it is closed.
std::vector<int64_t> listedHeroes();

void loadHeroList();
