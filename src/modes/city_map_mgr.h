// The guard bosses that the player has reached.
#pragma once

#include "net/unit.h"
#include "modes/city_map_record.h"

class cityMapMgr : public NetMultiUnit<cityMapMgr, CityMapRecord> {};

inline cityMapMgr& GetCityMapMgr() { return cityMapMgr::current(); }

void loadCityMapMgr();
