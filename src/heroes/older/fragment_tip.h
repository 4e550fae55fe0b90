// What a hero needs in fragments to be recruited or to rise, with his skills and where the fragments come from.
#pragma once

// `owned`: the player has him, so his next star counts.
void showCardChipsTip(int64_t dataId, bool owned = false);

void loadFragmentTip();
