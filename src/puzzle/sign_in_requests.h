// The daily sign-in, and making up for a missed day. If there is a network but the server doesn't answer, the client
// signs in by itself and tells the server later.
#pragma once

#include "host/value.h"
#include "runtime/slot.h"

namespace puzzle {

// Called with the error code and the server's answer to a sign-in. In the answer [1] is the sign-in's number,
// `rewardTab` its rewards, and `offer` a limited offer that it has started.
inline Slot<int64_t, Value> dailyCallback;

void sendDailyRequest();
void sendDailyFixRequest();
void repeatSignIns();  // sends the sign-ins that the server doesn't know yet

void loadSignInRequests();

}  // namespace puzzle
