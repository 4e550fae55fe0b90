// The player's timed events: daily limits, free draws, cooldowns, one-time claims.
#pragma once

#include "net/unit.h"
#include "profile/cooldown_record.h"
#include "runtime/slot.h"

// Filled by the sign-in window while it is open: a limited offer has begun, with its goods id.
inline Slot<Value> OpenLimitlayer;

class coolDownMgr : public NetMultiUnit<coolDownMgr, CooldownRecord> {
public:
    // Null for an event that isn't there. One that has ended is removed.
    CooldownRecord* GetCoolDownInfoByID(int64_t id);
    // The same judged at a given time; 0 is now.
    CooldownRecord* GetHistoryCoolDownInfoByID(int64_t id, int64_t time = 0);
    // False, with the event that is there, when it still runs.
    std::pair<bool, CooldownRecord*> AddCoolDownInfo(int64_t id, CooldownType type, int64_t amount,
                                                     int64_t occurTime = 0);
    void EndCoolDownByID(int64_t id) { delUnit(id); }

    // A second, separate set, which the server replaces as a whole.
    std::map<int64_t, CooldownRecord> cacheUnits;
    CooldownRecord* GetCoolDownInfoByID_cache(int64_t id) { return GetHistoryCoolDownInfoByID_cache(id, 0); }
    CooldownRecord* GetHistoryCoolDownInfoByID_cache(int64_t id, int64_t time);
    std::pair<bool, CooldownRecord*> AddCoolDownInfo_cache(int64_t id, CooldownType type, int64_t amount,
                                                           int64_t occurTime = 0);
    std::optional<CooldownRecord> EndCoolDownByID_cache(int64_t id);
    void addCacheUnit(const CooldownRecord& record) { cacheUnits[record.ID] = record; }
    void updateCache(Packet& packet);

    void OpenLimit(int64_t error, const Value& extra);
};

inline coolDownMgr& GetCooldownMgr() { return coolDownMgr::current(); }

// 0 where the event is missing or over.
int64_t flagOfEvent(int64_t id, size_t flag);
inline int64_t valueOfEvent(int64_t id) { return flagOfEvent(id, 0); }

void loadCooldown();
