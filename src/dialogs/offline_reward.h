// What the troops have won while the player was away.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// `record` is the answer's: `lastLogoutTime` and `returnTime` (without it, now), `addedMap`, `rewardCoin` (idle gold),
// `addedMoney`, `rewardTab` with `equip`, and `tooHard`, the stage that the army didn't win; 0 if none held it up.
void showOfflineRewardTip(const NodePtr& parent, const Value& record, std::function<void()> close = {});
