// The list from which the player chooses a hero for a dungeon. The heroes with the highest damage there come first.
#pragma once

void openHeroDispatch(int64_t dungeon, int slot);
