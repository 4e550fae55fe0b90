// What the gold mine, the treasure hunt, the return to the city and the places for treasures ask the server.
#pragma once

#include "profile/basic_info.h"
#include "runtime/slot.h"

// ---- Each slot serves one answer.
inline Slot<Value> ReviveCallback, AddWorkTreasureCountCallback, setWorkTreasureCallback, AdvanceWorkTreasureCallback,
    levelUpMineGetCallback, levelUpMineWorkerCallback, levelUpMineStorageCallback, getMoneyFromMineCallback,
    requestHelpHuntTreasureCallback;
inline Slot<> LevelupWorkTreasureCallback;

inline void Revive(int kind) { GetBasicInfo().request("revive", kind); }  // 1 for diamonds, 2 the plain one
inline void AddWorkTreasureCount() { GetBasicInfo().request("AddWorkTreasureCount"); }
inline void setWorkTreasure(int slot, int64_t treasure) {
    GetBasicInfo().request("setWorkTreasure", slot, treasure);
}  // 0 takes it off
inline void LevelupWorkTreasure(int slot, int mode) {
    GetBasicInfo().request("LevelupWorkTreasure", slot, mode);
}  // 0 as far as it goes, 1 once
inline void AdvanceWorkTreasure(int slot) { GetBasicInfo().request("AdvanceWorkTreasure", slot); }

// ---- The mine. Payments: 1 gold coins, 2 diamonds.
inline void levelUpMineGet(int payment) { GetBasicInfo().request("levelUpMineGet", payment); }
inline void levelUpMineWorker(int payment) { GetBasicInfo().request("levelUpMineWorker", payment); }
inline void levelUpMineStorage(int payment) { GetBasicInfo().request("levelUpMineStorage", payment); }
inline void getMoneyFromMine() { GetBasicInfo().request("getMoneyFromMine"); }
inline void autoGetMine() { GetBasicInfo().request("autoGetMine"); }

// Seconds until the next output: 0 in the second in which one is due, never while the mine is shut.
int64_t getAutoMineTime();

// ---- The hunt. These slots stay until their screen closes.
inline Slot<Value> autoGetMineCallback, refreshHuntTreasureCallback, startHuntTreasureCallback,
    useFriendAssistCardCallback, getHuntTreasureCallback, refreshHuntUICallback;
inline void refreshHuntTreasure() { GetBasicInfo().request("refreshHuntTreasure"); }
inline void startHuntTreasure() { GetBasicInfo().request("startHuntTreasure"); }
inline void useFriendAssistCard() { GetBasicInfo().request("useFriendAssistCard"); }
inline void getHuntTreasure() { GetBasicInfo().request("getHuntTreasure"); }
inline void requestHelpHuntTreasure(int64_t friendId) { GetBasicInfo().request("requestHelpHuntTreasure", friendId); }

// The treasures' screen shows its places anew.
inline Slot<> TreasureLayerRefreshView;

void loadMineRequests();
