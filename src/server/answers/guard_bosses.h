// The players' victories over the guard bosses of the conquest map, and what the return to the city does to a running
// sweep.
#pragma once

#include "server/request.h"

struct KeptKill {
    int64_t time = 0, strength = 0;
    static void registerKeys(Keys<KeptKill>& keys);
};
struct BossNotes {
    ById<std::vector<KeptKill>> kills;  // this player's victories, by boss; the first one is kept forever
    static void registerKeys(Keys<BossNotes>& keys);
};

// Call this before a return to the city, which restarts the conquest. A sweep that has ended is paid, or the return is
// refused while the bag has no room for its equipment. A sweep that still runs is lost.
void endSweepBeforeReturn(Request& request);
