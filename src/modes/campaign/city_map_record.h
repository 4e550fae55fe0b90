// The record of a guard boss that the player has reached.
#pragma once

#include "net/record.h"

struct CityMapRecord {
    int64_t mapId = 0, scorePve = 0, honorPve = -1, IsGetPve = 0, playCountPve = 0;
    std::string GetFlag;

    static constexpr UnitName UNIT{SYS_CITYMAP, "mCityMapMgr", "citymap"};
    int64_t key() const { return mapId; }
    static void registerKeys(Keys<CityMapRecord>& keys);
};
