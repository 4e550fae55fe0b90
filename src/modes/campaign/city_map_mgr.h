// The guard bosses that the player has reached. Boss n has the key BOSS_KEY + n.
#pragma once

#include "modes/campaign/city_map_record.h"
#include "net/replies.h"
#include "net/unit.h"

class cityMapMgr : public NetMultiUnit<cityMapMgr, CityMapRecord> {
public:
    // Asks for a fight. Returns false and shows a toast if the boss can't be fought yet.
    bool PVEReadyGo(int64_t key) const;
    void UploadPVE(const Value& result) const;
    // Starts or ends a sweep, which beats several guard bosses without a fight. `step` is a `SweepStep`. The start
    // needs `count`, the number of bosses.
    void DekaronClean(int step, int64_t count = 0) const;
    void GetRecord(int64_t boss) const;  // asks who has beaten the boss
};

inline cityMapMgr& GetCityMapMgr() { return cityMapMgr::current(); }

inline Slot<Value> cityMapReadyGoCallback, cityMapUploadCallback, HandleDekaronCleanCallback, HandleGetRecordCallback;

void loadCityMapMgr();
