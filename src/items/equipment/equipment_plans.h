// What the equipment screens work out for the player: the best outfit, the stones for a level, what to take apart.
#pragma once

#include "items/equipment/item_group_mgr.h"

// By slot from 1; a slot without free pieces has no entry.
using FreePieces = std::map<int, std::vector<int64_t>>;
FreePieces freePieces();

// The free piece that fills or improves the slot most, or 0. A strengthened slot brings out more of a better blade, so
// pieces are compared at the slot's own level.
int64_t betterPiece(ColumnSlot at, const FreePieces& free);

// The free pieces that would improve a slot, by column and slot. A piece that is pushed out may move on to a later
// column. Empty where nothing improves.
std::vector<Outfitting> buildAutoEquipPlan();

int64_t experienceIn(const Stones& stones);
// The player's stones that give so much experience, the smallest first. None where all of them fall short.
std::optional<Stones> planStones(int64_t experience);

struct DecomposeFilter {
    std::set<int> qua, star;  // an empty one lets all pass, unless both are empty
};
std::set<int64_t> selectDecomposeByFilter(const DecomposeFilter& filter);
Stones yieldOf(const std::set<int64_t>& pieces);
