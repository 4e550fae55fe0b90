// Raising heroes on the older screens.
#pragma once

#include "heroes/rest_rules.h"
#include "server/request.h"

// `buy` of experience goods. What a hero has been fed on the client meanwhile is done first.
void buyExperience(Request& request);
// True if he has risen a level.
bool gainHeroExperience(ServerPlayer& player, CardRecord& card, int64_t amount);

// What of a hero's levels and his skill was never paid, and doesn't come back when he rests.
void addUnpaid(ServerPlayer& player, int64_t hero, UnpaidPart part, int64_t amount);
// For one who begins anew, or is gone.
void forgetUnpaid(ServerPlayer& player, int64_t hero);
