// Trials and the world boss.
#pragma once

#include "modes/challenges/instance_record.h"
#include "net/unit.h"
#include "ui/replies.h"

class instanceMgr : public NetMultiUnit<instanceMgr, InstanceRecord> {};

inline instanceMgr& GetInstanceMgr() { return instanceMgr::current(); }

inline Slot<Value> FBUploadCallback, WorldBossUploadCallback;  // a fight's result was taken
inline Slot<int64_t, Value> FBRefreshAfterReadyGo;             // a trial may be fought, or the code says why not
inline Slot<Value> WorldBossReadyGoCallback;

void loadInstanceMgr();
