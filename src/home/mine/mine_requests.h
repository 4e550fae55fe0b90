// Requests of the gold mine, the treasure hunt, the return to the city (a new start at stage 1), and the slots in which
// the player puts treasures to use.
#pragma once

#include "profile/basic_info.h"
#include "runtime/slot.h"

// ---- Callbacks for the server's next answer. Each is called only once
inline Slot<Value> ReviveCallback, AddWorkTreasureCountCallback, setWorkTreasureCallback, AdvanceWorkTreasureCallback,
    levelUpMineGetCallback, levelUpMineWorkerCallback, levelUpMineStorageCallback, getMoneyFromMineCallback,
    requestHelpHuntTreasureCallback;
inline Slot<> LevelupWorkTreasureCallback;

// Returns to the city, where the player starts again at stage 1. `kind` 1 costs diamonds, 2 is free.
inline void Revive(int kind) { GetBasicInfo().request("revive", kind); }
inline void AddWorkTreasureCount() { GetBasicInfo().request("AddWorkTreasureCount"); }
inline void setWorkTreasure(int slot, int64_t treasure) {
    GetBasicInfo().request("setWorkTreasure", slot, treasure);
}  // a `treasure` of 0 removes the treasure from the slot
inline void LevelupWorkTreasure(int slot, int mode) {
    GetBasicInfo().request("LevelupWorkTreasure", slot, mode);
}  // `mode` 0 raises a treasure by as many levels as possible, 1 by a single one
inline void AdvanceWorkTreasure(int slot) { GetBasicInfo().request("AdvanceWorkTreasure", slot); }

// ---- Requests of the gold mine. A `payment` of 1 means gold coins, 2 diamonds
inline void levelUpMineGet(int payment) { GetBasicInfo().request("levelUpMineGet", payment); }
inline void levelUpMineWorker(int payment) { GetBasicInfo().request("levelUpMineWorker", payment); }
inline void levelUpMineStorage(int payment) { GetBasicInfo().request("levelUpMineStorage", payment); }
inline void getMoneyFromMine() { GetBasicInfo().request("getMoneyFromMine"); }
inline void autoGetMine() { GetBasicInfo().request("autoGetMine"); }

// Seconds until the mine's next output. 0 during the second in which the output is due; the mine must be open for that.
int64_t getAutoMineTime();

// ---- The treasure hunt. Its callbacks stay set until their screen closes
inline Slot<Value> autoGetMineCallback, refreshHuntTreasureCallback, startHuntTreasureCallback,
    useFriendAssistCardCallback, getHuntTreasureCallback, refreshHuntUICallback;
inline void refreshHuntTreasure() { GetBasicInfo().request("refreshHuntTreasure"); }
inline void startHuntTreasure() { GetBasicInfo().request("startHuntTreasure"); }
inline void useFriendAssistCard() { GetBasicInfo().request("useFriendAssistCard"); }
inline void getHuntTreasure() { GetBasicInfo().request("getHuntTreasure"); }
inline void requestHelpHuntTreasure(int64_t friendId) { GetBasicInfo().request("requestHelpHuntTreasure", friendId); }

// Redraws the slots for treasures, if their screen is open.
inline Slot<> TreasureLayerRefreshView;

void loadMineRequests();
