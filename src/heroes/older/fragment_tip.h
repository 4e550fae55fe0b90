// The window about a hero's fragments: how many are needed to recruit the hero or for the next star, where they come
// from, and the hero's skills.
#pragma once

// `owned` means that the player has the hero, so the window is about the next star.
void showCardChipsTip(int64_t dataId, bool owned = false);

void loadFragmentTip();
