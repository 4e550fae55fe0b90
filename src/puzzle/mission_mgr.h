// The rescue missions of the puzzle map.
#pragma once

#include "net/network_wait.h"
#include "net/unit.h"
#include "puzzle/mission_record.h"
#include "runtime/slot.h"

namespace puzzle {

// The first slot is called when the reward of a rescue mission was paid, the second when a mission was restarted.
inline Slot<Value> missionCallback, missionReCallBack;

class missionMgr : public NetMultiUnit<missionMgr, MissionRecord> {
public:
    bool CheckRescueExist() const { return !units.empty(); }
    void RestartRescue(int64_t mission) const { ShowNetWorking(), sendServer("RestartRescue", mission); }
    void GetRewardRescue(int64_t mission) const { ShowNetWorking(), sendServer("GetRewardRescue", mission); }
};

inline missionMgr& GetMissionMgr() { return missionMgr::current(); }

void loadMissionMgr();

}  // namespace puzzle
