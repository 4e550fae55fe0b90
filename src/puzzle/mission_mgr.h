// The rescue missions of the puzzle map.
#pragma once

#include "net/network_wait.h"
#include "net/unit.h"
#include "puzzle/mission_record.h"
#include "runtime/slot.h"

namespace puzzle {

// Callbacks for the server's answers: a rescue mission's reward was paid; a rescue mission was restarted.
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
