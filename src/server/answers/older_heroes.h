// Raising heroes on the town's screens.
#pragma once

#include "heroes/rest_rules.h"
#include "server/request.h"

// Answers the operation `buy` for goods that give heroes experience. The client may have fed a hero with such goods
// just before. It then sends this along, and the server carries it out first.
void buyExperience(Request& request);
// Gives a hero experience. New levels count for the daily task about raising heroes.
void gainHeroExperience(ServerPlayer& player, CardRecord& card, int64_t amount);

// Notes that a part of a hero's levels or skill was never paid for. A hero who rests gives back the medals and books
// that were spent, but not this part.
void addUnpaid(ServerPlayer& player, int64_t hero, UnpaidPart part, int64_t amount);
// Clears the notes about what was never paid for a hero. Call this when the hero starts again at level 1 or is gone.
void forgetUnpaid(ServerPlayer& player, int64_t hero);
