// The rescue missions of the puzzle map.
#pragma once

#include "net/unit.h"
#include "puzzle/mission_record.h"

namespace puzzle {

class missionMgr : public NetMultiUnit<missionMgr, MissionRecord> {};

inline missionMgr& GetMissionMgr() { return missionMgr::current(); }

void loadMissionMgr();

}  // namespace puzzle
