// Computes the stats of worn equipment.
#pragma once

#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "runtime/stat_values.h"

// The stats of a piece in a slot of that level, computed from the values of its record.
StatValues CalItemStats(int64_t dataId, int64_t level, const std::array<std::string, 4>& refine, double subclassValue);

// The strength of a piece, not rounded.
double pieceWorth(const StatValues& stats);

struct Refining {
    int64_t random;  // the stat's row in the Random table
    double value;
};
// Reads a random stat of a record; nothing if it is empty.
std::optional<Refining> readRefining(const std::string& stored);

// Draws the value of a random stat: a whole number between the values of two rows in the Stats table. `luck` is from 0
// to 1.
double rollBetween(int64_t lowest, int64_t highest, double luck);

struct SlotLevel {
    int64_t level = 0;
    int64_t gathered = 0;  // experience towards the next level
    int64_t next = -1;     // experience needed for the next level; -1 at the highest level
};
// The level of a slot with that much experience. During the guide's lesson each level costs 60 experience.
SlotLevel slotLevel(int64_t experience, int64_t rookieStep);

// The stats of all pieces in a column. `piece` returns the record of a piece, or null.
StatValues columnStats(const ItemGroupRecord& column, int64_t rookieStep,
                       const std::function<const ItemRecord*(int64_t uuid)>& piece);
