// Signing in, and making up for a missed day. Where the network is there but the server isn't, the client does it
// itself and tells the server later.
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

namespace puzzle {

// The code; then [1] the sign-in's number, its `rewardTab`, and the `offer` that it has begun.
inline Slot<int64_t, Value> dailyCallback;

void sendDailyRequest();
void sendDailyFixRequest();
void repeatSignIns();  // those that the server hasn't heard of

void loadSignInRequests();

}  // namespace puzzle
