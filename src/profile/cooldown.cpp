#include "profile/cooldown.h"

#include "net/messages.h"
#include "net/player.h"
#include "profile/red_points.h"
#include "runtime/game_clock.h"

using Events = std::map<int64_t, CooldownRecord>;

static CooldownRecord* findEvent(Events& events, int64_t id, int64_t time) {
    auto found = events.find(id);
    if (found == events.end()) return nullptr;
    if (!found->second.endedBefore(time ? time : gameTime())) return &found->second;
    events.erase(found);
    return nullptr;
}

static std::pair<bool, CooldownRecord*> addEvent(Events& events, int64_t id, CooldownType type, int64_t amount,
                                                 int64_t occurTime) {
    if (CooldownRecord* running = findEvent(events, id, 0)) return {false, running};
    return {true, &(events[id] = makeCooldown(id, type, amount, occurTime, gameTime()))};
}

CooldownRecord* coolDownMgr::GetCoolDownInfoByID(int64_t id) { return GetHistoryCoolDownInfoByID(id); }

CooldownRecord* coolDownMgr::GetHistoryCoolDownInfoByID(int64_t id, int64_t time) {
    size_t before = units.size();
    CooldownRecord* record = findEvent(units, id, time);
    if (units.size() != before) UpdateToFile();
    return record;
}

std::pair<bool, CooldownRecord*> coolDownMgr::AddCoolDownInfo(int64_t id, CooldownType type, int64_t amount,
                                                              int64_t occurTime) {
    auto added = addEvent(units, id, type, amount, occurTime);
    if (added.first) UpdateToFile();
    return added;
}

CooldownRecord* coolDownMgr::GetHistoryCoolDownInfoByID_cache(int64_t id, int64_t time) {
    return findEvent(cacheUnits, id, time);
}

std::pair<bool, CooldownRecord*> coolDownMgr::AddCoolDownInfo_cache(int64_t id, CooldownType type, int64_t amount,
                                                                    int64_t occurTime) {
    return addEvent(cacheUnits, id, type, amount, occurTime);
}

std::optional<CooldownRecord> coolDownMgr::EndCoolDownByID_cache(int64_t id) {
    auto node = cacheUnits.extract(id);
    return node ? std::optional(node.mapped()) : std::nullopt;
}

void coolDownMgr::updateCache(Packet& packet) {
    Events fresh;
    for (int64_t n = packet.readCount(keysOf<CooldownRecord>().size()); n > 0; --n) {
        auto record = unpackUnit<CooldownRecord>(packet);
        fresh[record.ID] = record;
    }
    cacheUnits.swap(fresh);
}

void coolDownMgr::OpenLimit(int64_t error, const Value& extra) {
    if (error == 0) OpenLimitlayer(at(extra, 1));
}

void P_C_HandlePlayerCooldownCache(int64_t, Packet& packet) {
    if (hasPlayer(__func__)) GetCooldownMgr().updateCache(packet);
}

int64_t flagOfEvent(int64_t id, size_t flag) {
    const CooldownRecord* event = GetCooldownMgr().GetCoolDownInfoByID(id);
    return event ? event->Flag.at(flag) : 0;
}

void loadCooldown() {
    coolDownMgr::construct();
    for (const char* records : {"init", "updateMine"}) coolDownMgr::registerNotify(records);
    coolDownMgr::registerNotify("LimitTime", &coolDownMgr::OpenLimit);
}
