// The list from which a hero is sent into a slot of a home dungeon, those who do most there first.
#pragma once

void openHeroDispatch(int64_t dungeon, int slot);
