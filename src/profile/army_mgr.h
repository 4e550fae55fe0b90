// The line-ups of the player.
#pragma once

#include "net/unit.h"
#include "profile/army_record.h"

class armyMgr : public NetMultiUnit<armyMgr, ArmyRecord> {};

inline armyMgr& GetArmyMgr() { return armyMgr::current(); }

void loadArmyMgr();
