// The record of a campaign stage that the player has reached.
#pragma once

#include "net/record.h"

struct MapRecord {
    int64_t mapId = 0, scorePve = 0, honorPve = -1, IsGetPve = 0, playCountPve = 0;
    std::string GetFlag;

    static constexpr UnitName UNIT{SYS_MAP, "mMapMgr", "map"};
    int64_t key() const { return mapId; }
    static void registerKeys(Keys<MapRecord>& keys);
};
