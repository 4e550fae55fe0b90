// The stages of the expedition, and their requests.
#pragma once

#include "modes/challenges/march_record.h"
#include "net/network_wait.h"
#include "net/replies.h"
#include "net/unit.h"

// The client's records of the expedition's stages, whose keys are 1001 to 1015, and the requests about them. Results of
// fights are sent by battle/result_upload.cpp.
class marchMgr : public NetMultiUnit<marchMgr, MarchRecord> {
public:
    void ReadyGo(int64_t stage) const { ShowNetWorking(), sendServer("readyGo", stage); }
    void GetReward(int64_t stage) const { ShowNetWorking(), sendServer("reward", stage); }
    void Jump(int64_t stage) const { ShowNetWorking(), sendServer("jump", stage); }
    void Reset() const { ShowNetWorking(), sendServer("reset"); }
    void Clean() const { ShowNetWorking(), sendServer("clean"); }
};

inline marchMgr& GetMarch() { return marchMgr::current(); }

inline Slot<Value> MarchUploadCallBack;  // called when the result of a fight was accepted

inline Slot<Value> MarchReadyGoCallBack, MarchResetCallBack, GetRewardCallBack, JumpCallBack, CleanCallBack;

int getMarchEnemyLv(int64_t stage, int64_t roleLevel);  // the level of a stage's enemies; `stage` is its key or row id

void loadMarchMgr();
