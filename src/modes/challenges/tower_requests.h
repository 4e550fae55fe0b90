// What the endless tower asks the server.
#pragma once

#include "profile/basic_info.h"
#include "runtime/slot.h"

inline Slot<Value> GetTowerDataCallBack, TowerReadyGoCallBack, TowerCleanCallBack, TowerRewardCallBack,
    TowerInspireCallBack;
inline Slot<> ResetTowerCallBack;

inline void GetTowerData(int floor) { GetBasicInfo().request("towerData", floor); }
inline void TowerReadyGo(int floor) { GetBasicInfo().request("towerReadyGo", floor); }
// With the rows of stats that the inspiration adds.
inline void TowerReadyGo(int floor, int64_t stats1, int64_t stats2) {
    GetBasicInfo().request("towerReadyGo", floor, stats1, stats2);
}
inline void ResetTower() { GetBasicInfo().request("resetTower"); }
// Mode 1 begins a sweep, 0 ends it; `diamonds` is what an early end costs.
inline void TowerClean(int mode, int64_t diamonds = 0) { GetBasicInfo().request("towerClean", mode, diamonds); }
inline void TowerReward(int floor) { GetBasicInfo().request("towerReward", floor); }
inline void TowerReward() { GetBasicInfo().request("towerReward"); }                   // of the older tower
inline void TowerInspire(int payment) { GetBasicInfo().request("inspire", payment); }  // 1 gold coins, 2 diamonds

void loadTowerRequests();
