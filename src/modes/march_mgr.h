// The stages of the expedition.
#pragma once

#include "net/unit.h"
#include "modes/march_record.h"

class marchMgr : public NetMultiUnit<marchMgr, MarchRecord> {};

inline marchMgr& GetMarch() { return marchMgr::current(); }

void loadMarchMgr();
