// The guard bosses of the conquest map, as the return to the city leaves them.
#pragma once

#include "server/request.h"

struct KeptKill {
    std::string playerName;
    int64_t time = 0, strength = 0;
    static void registerKeys(Keys<KeptKill>& keys);
};
struct BossNotes {
    ById<std::vector<KeptKill>> kills;  // the player's own, by boss; the first one stays for good
    static void registerKeys(Keys<BossNotes>& keys);
};

// The return begins the conquest anew: a sweep that has ended is paid first, one that still runs is lost.
void endSweepBeforeReturn(Request& request);
