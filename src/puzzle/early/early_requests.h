// The requests that the screens of travellers, equipment and missions send to the server. Each request has a callback,
// which is called after a success, when the player's records have changed.
#pragma once

#include "profile/basic_info.h"
#include "puzzle/early/early_rules.h"

namespace puzzle {

Belongings myBelongings();

// Called when the server has refused a request of the early screens; the player knows the reason.
inline Slot<> earlyRefusalCallback;

// ---- Requests about travellers
inline Slot<Value> getCardCallback, stuntLevelUpCardCallback, HPMaxLevelUpCardCallback, setArmyCallback;
inline void sendCardGetRequest(int slot) { GetBasicInfo().request("TravellerGet", slot); }
inline void sendCardStuntLevelUpRequest(int64_t UId, PayType pay) {
    GetBasicInfo().request("TravellerStunt", UId, pay);
}
inline void sendCardHPMaxLevelUpRequest(int64_t UId, PayType pay) {
    GetBasicInfo().request("TravellerHPMax", UId, pay);
}
inline void sendSetArmyRequest(int64_t UId) { GetBasicInfo().request("TravellerChoose", UId); }

// ---- Pieces of equipment. The answer to a draw contains the piece's `UId`, the `result` and the `Money` that it has
// brought.
inline Slot<Value> itemGetCallback, levelUpItemCallback, equipItemCallback;
inline void sendItemGetRequest(DrawKind kind) { GetBasicInfo().request("PieceDraw", kind); }
inline void sendItemLevelUpRequest(int64_t UId) { GetBasicInfo().request("PieceLevelUp", UId); }
inline void sendEquipItemRequest(bool on, int64_t UId) { GetBasicInfo().request("PieceEquip", int(on), UId); }

// ---- Missions. The answers to claiming and to buying a mission contain the `missionId`. Buying a mission also claims
// its reward.
inline Slot<Value> missionClaimCallback, missionBuyCallback;
inline void sendMissionClaimRequest(int64_t mission) { GetBasicInfo().request("MissionClaim", mission); }
inline void sendMissionBuyRequest(int64_t mission) { GetBasicInfo().request("MissionBuy", mission); }

// ---- Requests about friends
inline void sendSetIsAcceptPowerRequest() {
    GetBasicInfo().request("SetIsAcceptPower", int(!IsAcceptPower(GetBasicInfo().unit)));
}

void loadEarlyRequests();

}  // namespace puzzle
