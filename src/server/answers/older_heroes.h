// Raising heroes on the older screens.
#pragma once

#include "server/request.h"

// `buy` of experience goods. What a hero has been fed on the client meanwhile is done first.
void buyExperience(Request& request);
// True if he has risen a level.
bool gainHeroExperience(ServerPlayer& player, CardRecord& card, int64_t amount);

// What a hero's levels and skill are worth beyond the medals and books that were paid for them.
struct Unpaid {
    int64_t medals, books;
};
// For one who begins anew, or is gone.
Unpaid takeUnpaid(ServerPlayer& player, int64_t hero);
