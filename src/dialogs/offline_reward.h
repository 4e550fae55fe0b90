// What the troops have won while the player was away.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// `record` is the answer's: `lastLogoutTime`, `addedMap`, `rewardCoin` (idle gold), `addedMoney` and `rewardTab` with
// `equip`.
void showOfflineRewardTip(const NodePtr& parent, const Value& record, std::function<void()> close = {});
