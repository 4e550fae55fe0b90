// The line-ups of the player.
#pragma once

#include "net/unit.h"
#include "profile/army_record.h"
#include "runtime/declared.h"

class armyMgr : public NetMultiUnit<armyMgr, ArmyRecord> {
public:
    void HandleUpdateTopStrengthCallback(int64_t error, const Value& extra);
};

inline armyMgr& GetArmyMgr() { return armyMgr::current(); }

// A change of the best line-up's strength that the player hasn't been told of yet.
struct TopStrength {
    bool IsUpdateTopStrength = false;
    int64_t TopStrength_Old = 0, TopStrength_New = 0;
};
inline Declared<TopStrength> topStrength;
void ShowTopStrengthUpdateTip();

void loadArmyMgr();
