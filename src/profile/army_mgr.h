// The line-ups of the player.
#pragma once

#include "net/replies.h"
#include "net/unit.h"
#include "profile/army_record.h"
#include "runtime/declared.h"

// What became of a change of one slot: the code, and the slot of a hero who has joined.
struct ArmyChange {
    int64_t error = 0, card = 0;
    int slot = 0;
};
inline Slot<ArmyChange> SetArmyCardCallback,
    SetArmyCardCallback2;  // of the older line-up screens
inline Slot<Value> setArmyDataCallback;

class armyMgr : public NetMultiUnit<armyMgr, ArmyRecord> {
public:
    // Heroes fill the first six slots without gaps, those who stand in front first. A line-up that was never changed is
    // a copy of the main one.
    int getMaxIndexInArmy(int64_t army);                                // how many there are
    std::optional<int> getCardIdxWithUUID(int64_t army, int64_t hero);  // his slot, from 1

    // "add", "update" or "delete" one hero: here first, then on the server, whose answer counts.
    void sendSetArmyRequest(const std::string& mode, int64_t army, int64_t hero);
    ArmyChange LocalHandleSetCardRequest(const std::string& mode, int64_t army, int64_t hero);
    // A whole line-up, which comes with the answer.
    void setArmyData(int64_t army, const std::vector<int64_t>& heroes);
    void ResetArmy(int64_t army);
    void ChangeOtherArmyLikeNormal();

    void HandleUpdateTopStrengthCallback(int64_t error, const Value& extra);
};

inline armyMgr& GetArmyMgr() { return armyMgr::current(); }

// The line-up that fights for that one: itself once it was changed, until then the main one.
int64_t lineUpInUse(int64_t army);
std::vector<int64_t> heroesOfLineUp(int64_t army);  // of the one in use, by their places

// A change of the best line-up's strength that the player hasn't been told of yet; it spans all since he was.
struct TopStrength {
    bool IsUpdateTopStrength = false;
    int64_t TopStrength_Old = 0, TopStrength_New = 0;
};
inline Declared<TopStrength> topStrength;
inline std::function<void()> topStrengthChanged = [] {};  // filled at the start by who tells him

void loadArmyMgr();
