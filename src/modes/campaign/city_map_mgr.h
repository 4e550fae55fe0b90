// The guard bosses that the player has reached. Boss n has the key 1000 + n.
#pragma once

#include "modes/campaign/city_map_record.h"
#include "net/replies.h"
#include "net/unit.h"

class cityMapMgr : public NetMultiUnit<cityMapMgr, CityMapRecord> {
public:
    // Asks for a fight. False, with a toast, for a boss who isn't there yet.
    bool PVEReadyGo(int64_t key) const;
    void UploadPVE(const Value& result) const;
    void DekaronClean(int step, int64_t count = 0) const;  // a `SweepStep`; the count goes with the start
    void GetRecord(int64_t boss) const;                    // who beat him
};

inline cityMapMgr& GetCityMapMgr() { return cityMapMgr::current(); }

inline Slot<Value> cityMapReadyGoCallback, cityMapUploadCallback, HandleDekaronCleanCallback, HandleGetRecordCallback;

void loadCityMapMgr();
