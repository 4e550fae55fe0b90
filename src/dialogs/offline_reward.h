// The window with the rewards for the time that the player was away.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// Opens the window. `record` comes from the server: `lastLogoutTime` and `returnTime` (if missing, now), `addedMap`,
// `rewardCoin` (idle gold), `addedMoney`, `rewardTab` with `equip` and `goods`, and `tooHard`, the stage that the army
// couldn't win, or 0.
void showOfflineRewardTip(const NodePtr& parent, const Value& record, std::function<void()> close = {});
bool offlineRewardIsOpen();
