// Requests of the towers.
#pragma once

#include "profile/basic_info.h"
#include "runtime/slot.h"

inline Slot<Value> GetTowerDataCallBack, TowerReadyGoCallBack, TowerCleanCallBack, TowerRewardCallBack,
    TowerInspireCallBack;
inline Slot<> ResetTowerCallBack;

inline void GetTowerData(int floor) { GetBasicInfo().request("towerData", floor); }
inline void TowerReadyGo(int floor) { GetBasicInfo().request("towerReadyGo", floor); }
// Asks for a fight in the endless tower. `stats1` and `stats2` are rows of the Stats table with the bonuses that the
// player has bought as inspirations.
inline void TowerReadyGo(int floor, int64_t stats1, int64_t stats2) {
    GetBasicInfo().request("towerReadyGo", floor, stats1, stats2);
}
inline void ResetTower() { GetBasicInfo().request("resetTower"); }
// Starts or ends a sweep in the endless tower: `mode` is 1 or 0. `diamonds` is the price of an early end.
inline void TowerClean(int mode, int64_t diamonds = 0) { GetBasicInfo().request("towerClean", mode, diamonds); }
inline void TowerReward(int floor) { GetBasicInfo().request("towerReward", floor); }
inline void TowerReward() { GetBasicInfo().request("towerReward"); }  // claims the reward in the endless tower
// Buys an inspiration, which strengthens the army in the tower. `payment` is 1 for gold coins, 2 for diamonds.
inline void TowerInspire(int payment) { GetBasicInfo().request("inspire", payment); }

void loadTowerRequests();
