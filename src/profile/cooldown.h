// The player's timed events: daily limits, free draws, cooldowns, one-time claims.
#pragma once

#include "net/unit.h"
#include "profile/cooldown_record.h"
#include "runtime/slot.h"

// Called when a limited offer has begun, with the id of its goods. The sign-in window fills it while it is open.
inline Slot<Value> OpenLimitlayer;

class coolDownMgr : public NetMultiUnit<coolDownMgr, CooldownRecord> {
public:
    // Returns a timed event; null if it doesn't exist. An event that has ended is deleted.
    CooldownRecord* GetCoolDownInfoByID(int64_t id);
    // Returns a timed event as it was at `time`, where 0 means now.
    CooldownRecord* GetHistoryCoolDownInfoByID(int64_t id, int64_t time = 0);
    // Adds a timed event. If an event with this id is still running, returns false and the running event.
    std::pair<bool, CooldownRecord*> AddCoolDownInfo(int64_t id, CooldownType type, int64_t amount,
                                                     int64_t occurTime = 0);
    void EndCoolDownByID(int64_t id) { delUnit(id); }

    // A second set of timed events. The server always replaces the whole set.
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

// Returns one of the flags of a timed event; 0 if the event is missing or over.
int64_t flagOfEvent(int64_t id, size_t flag);
inline int64_t valueOfEvent(int64_t id) { return flagOfEvent(id, 0); }

void loadCooldown();
