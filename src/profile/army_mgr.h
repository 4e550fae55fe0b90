// The player's line-ups: which heroes fight in each mode, such as the arena or the tower.
#pragma once

#include "net/replies.h"
#include "net/unit.h"
#include "profile/army_record.h"
#include "runtime/declared.h"

struct CardInfo;

// The result of changing one slot of a line-up: the result code, and the slot of a hero who was added.
struct ArmyChange {
    int64_t error = 0, card = 0;
    int slot = 0;
};
inline Slot<ArmyChange> SetArmyCardCallback,
    SetArmyCardCallback2;  // called after a change of a line-up, for the town's screens
inline Slot<Value> setArmyDataCallback;

class armyMgr : public NetMultiUnit<armyMgr, ArmyRecord> {
public:
    // Heroes fill the first six slots without gaps; those in the front rank come first. A line-up that was never
    // changed is a copy of the main one.
    int getMaxIndexInArmy(int64_t army);                                // the number of heroes in the line-up
    std::optional<int> getCardIdxWithUUID(int64_t army, int64_t hero);  // the hero's slot, counted from 1

    // Adds, updates or deletes one hero of a line-up: `mode` is "add", "update" or "delete". The client changes its own
    // record at once. Then it asks the server, whose answer counts. Changes that the player hasn't asked for are marked
    // with `BY_GAME`.
    static constexpr bool BY_GAME = true;
    void sendSetArmyRequest(const std::string& mode, int64_t army, int64_t hero, bool byGame = false);
    ArmyChange LocalHandleSetCardRequest(const std::string& mode, int64_t army, int64_t hero, bool byGame = false);
    // Lines up the strongest heroes for whom `mayGo` returns true, unless the player has ever changed this line-up. A
    // full main line-up stays in use while all its heroes may go, until this one is changed.
    void lineUpStrongest(int64_t army, const std::function<bool(const CardInfo& hero)>& mayGo);
    // Replaces a whole line-up once the server has answered.
    void setArmyData(int64_t army, const std::vector<int64_t>& heroes);
    void ResetArmy(int64_t army);
    void ChangeOtherArmyLikeNormal();

    void HandleUpdateTopStrengthCallback(int64_t error, const Value& extra);
};

inline armyMgr& GetArmyMgr() { return armyMgr::current(); }

// Returns the line-up that is used in a mode: its own if it was ever changed, else the main one.
int64_t lineUpInUse(int64_t army);
// The heroes who fight for the player in a mode, by their slots in the line-up.
std::vector<int64_t> heroesOfLineUp(int64_t army);

// A change in the strength of the best line-up that the player hasn't seen yet. It covers everything since the last
// popup.
struct TopStrength {
    bool IsUpdateTopStrength = false;
    int64_t TopStrength_Old = 0, TopStrength_New = 0;
};
inline Declared<TopStrength> topStrength;
inline std::function<void()> topStrengthChanged = [] {};  // shows the popup with the new strength of the best line-up

void loadArmyMgr();
