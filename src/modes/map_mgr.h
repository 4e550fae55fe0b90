// The campaign stages that the player has reached.
#pragma once

#include "net/unit.h"
#include "modes/map_record.h"

class mapMgr : public NetMultiUnit<mapMgr, MapRecord> {
public:
    void onUpload(int64_t error);
};

inline mapMgr& GetMapMgr() { return mapMgr::current(); }

void loadMapMgr();
