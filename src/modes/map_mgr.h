// The campaign stages that the player has reached.
#pragma once

#include "net/unit.h"
#include "modes/map_record.h"

class mapMgr : public NetMultiUnit<mapMgr, MapRecord> {};

inline mapMgr& GetMapMgr() { return mapMgr::current(); }

void loadMapMgr();
