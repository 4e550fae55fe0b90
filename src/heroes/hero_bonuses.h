// The bonuses of a hero besides levels and the stats of equipment.
#pragma once

#include <bitset>

#include "host/value.h"
#include "runtime/stat_values.h"

struct CardRecord;
struct ItemRecord;

// Rows of the Stats table for the quality and the soul that the town has given a hero. They count everywhere.
std::vector<int> refinementRows(const CardRecord& hero);

// ---- Bonuses that count together with equipment

// The bonuses of suits among worn pieces, which are given by their data ids. Two or three pieces of a suit give its
// first bonus, all four its second.
StatValues suitStats(const std::vector<int64_t>& pieces);

using OwnedHeroes = std::bitset<1000>;  // a set of heroes by their numbers
OwnedHeroes ownedHeroes(const std::map<int64_t, CardRecord>& cards);

// The bonuses from fates and from the town's six pieces of equipment. `piece` returns the record of a piece, or null.
StatValues heroBonuses(const CardRecord& hero, const OwnedHeroes& owned,
                       const std::function<const ItemRecord*(int64_t uuid)>& piece);
StatValues ownBonuses(const CardRecord& hero);  // the bonuses of one of the player's own heroes, for the client

// Convert stats to and from the form in which they are sent: all stats that aren't 0, by name.
Value toldStats(const StatValues& stats);
StatValues readStats(const Value& told);
