// What strengthens a hero besides his levels and the numbers on his pieces of equipment.
#pragma once

#include <bitset>

#include "host/value.h"
#include "runtime/stat_values.h"

struct CardRecord;
struct ItemRecord;

// Rows of the Stats table for the quality and the soul to which the town has raised him. They count everywhere.
std::vector<int> refinementRows(const CardRecord& hero);

// ---- What counts wherever equipment does

// The suits among worn pieces, given by their data ids: two or three of a suit give its first bonus, all four its
// second.
StatValues suitStats(const std::vector<int64_t>& pieces);

using OwnedHeroes = std::bitset<1000>;  // by their numbers
OwnedHeroes ownedHeroes(const std::map<int64_t, CardRecord>& cards);

// His fates, and the six pieces on which the town's forge works. `piece` gives the record of a piece's id, or none.
StatValues heroBonuses(const CardRecord& hero, const OwnedHeroes& owned,
                       const std::function<const ItemRecord*(int64_t uuid)>& piece);
StatValues ownBonuses(const CardRecord& hero);  // the same of a hero of the player, on the client

// Stats as they travel between players: those that aren't 0, by name.
Value toldStats(const StatValues& stats);
StatValues readStats(const Value& told);
