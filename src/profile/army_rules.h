// Rules for changing a line-up, which client and server share.
#pragma once

#include "profile/army_record.h"

// Notes in `ChangedFlag` who has changed a line-up. The flag is above 0 once the player has done so, and -1 if only the
// game has. It is 0 while the line-up was never changed and therefore follows the main one.
inline void noteChange(ArmyRecord& army, bool byGame) {
    army.ChangedFlag = byGame && army.ChangedFlag <= 0 ? -1 : std::max<int64_t>(army.ChangedFlag, 0) + 1;
}

// Moves the heroes together. The main screen's tower lets players leave gaps between them, and the town's tower has the
// same line-up.
inline void closeGaps(ArmyRecord& army) {
    std::stable_partition(army.CardID.begin(), army.CardID.begin() + ARMY_PLACES,
                          [](int64_t hero) { return hero != 0; });
}
