// Trials and the world boss.
#pragma once

#include "net/unit.h"
#include "modes/instance_record.h"

class instanceMgr : public NetMultiUnit<instanceMgr, InstanceRecord> {};

inline instanceMgr& GetInstanceMgr() { return instanceMgr::current(); }

void loadInstanceMgr();
