// Festival weeks and spending weeks: their dates for the client, the diamonds that players spend and recharge in them,
// and the festival's rewards.
#pragma once

#include "server/player.h"

// Returns the dates of the activities, which the client gets at login as `G_ExtData`.
Value activitySwitches(int64_t now);

// Counts diamonds that the player has spent or recharged, for all activities that reward it.
void countSpending(ServerPlayer& player, int64_t diamonds);
void countRecharge(ServerPlayer& player, int64_t diamonds);
