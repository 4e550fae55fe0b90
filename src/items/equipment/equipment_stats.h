// What worn pieces of equipment give.
#pragma once

#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "runtime/stat_values.h"

// A piece by its raw values, at a level of the slot that it sits in.
StatValues CalItemStats(int64_t dataId, int64_t level, const std::array<std::string, 4>& refine, double subclassValue);

// A piece's fight value, before it is rounded down.
double pieceWorth(const StatValues& stats);

struct Refining {
    int64_t random;  // row of the Random table
    double value;
};
// What a refine slot of a record holds; none while it is empty.
std::optional<Refining> readRefining(const std::string& stored);

// A whole value between those of two rows of one stat, by a luck from 0 to 1.
double rollBetween(int64_t lowest, int64_t highest, double luck);

struct SlotLevel {
    int64_t level = 0;
    int64_t gathered = 0;  // experience towards the next level
    int64_t next = -1;     // what that costs in all; -1 at the top
};
// During the lesson of strengthening each level costs 60.
SlotLevel slotLevel(int64_t experience, int64_t rookieStep);

// All pieces of a column. `piece` gives the record of a piece's id, or none.
StatValues columnStats(const ItemGroupRecord& column, int64_t rookieStep,
                       const std::function<const ItemRecord*(int64_t uuid)>& piece);
