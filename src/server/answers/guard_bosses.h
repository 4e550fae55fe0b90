// The guard bosses of the conquest map, as the return to the city leaves them.
#pragma once

#include "server/request.h"

// The return begins the conquest anew: a sweep that has ended is paid first, one that still runs is lost.
void endSweepBeforeReturn(Request& request);
