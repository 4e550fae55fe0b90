// The stages of the expedition.
#pragma once

#include "modes/challenges/march_record.h"
#include "net/unit.h"
#include "ui/replies.h"

class marchMgr : public NetMultiUnit<marchMgr, MarchRecord> {};

inline marchMgr& GetMarch() { return marchMgr::current(); }

inline Slot<Value> MarchUploadCallBack;  // a fight's result was taken

void loadMarchMgr();
