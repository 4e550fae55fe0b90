// Festival weeks and spending weeks: what a login is told of them, what they count and what the festival pays.
#pragma once

#include "server/player.h"

// `G_ExtData` of the answer to a login.
Value activitySwitches(int64_t now);

// For all activities that count diamonds.
void countSpending(ServerPlayer& player, int64_t diamonds);
void countRecharge(ServerPlayer& player, int64_t diamonds);
