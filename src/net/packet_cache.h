// Counts the operations that are sent to the server with a packet number. This client sends operations without numbers.
// It only sets the counter to the number in the player's basic record.
#pragma once

#include "net/unit.h"

struct PacketCacheRecord {
    int64_t min = 1, max = 0, readpos = 1;
    std::map<int64_t, Value> cache;

    static constexpr UnitName UNIT{SYS_CACHE_PACKET, "mPacketCache", "packet"};
    static void registerKeys(Keys<PacketCacheRecord>&) {}  // the server never sends this record
};

class packetCacheMgr : public NetSingleUnit<packetCacheMgr, PacketCacheRecord> {
public:
    void ResetPacketCache(int64_t lastPacketId) {
        unit = {lastPacketId + 1, lastPacketId, lastPacketId + 1, {}};
        UpdateToFile();
    }
};
