// The window of numbered operation packets. The client numbers none, so it only follows the record's counter.
#pragma once

#include "net/unit.h"

struct PacketCacheRecord {
    int64_t min = 1, max = 0, readpos = 1;
    std::map<int64_t, Value> cache;

    static constexpr UnitName UNIT{SYS_CACHE_PACKET, "mPacketCache", "packet"};
    static void registerKeys(Keys<PacketCacheRecord>&) {}  // the server never sends it
};

class packetCacheMgr : public NetSingleUnit<packetCacheMgr, PacketCacheRecord> {
public:
    void ResetPacketCache(int64_t lastPacketId) {
        unit = {lastPacketId + 1, lastPacketId, lastPacketId + 1, {}};
        UpdateToFile();
    }
};
