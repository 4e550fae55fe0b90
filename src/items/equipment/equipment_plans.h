// Plans that the equipment screens make for the player: the best equipment, the stones for a level, and the pieces to
// take apart.
#pragma once

#include "items/equipment/item_group_mgr.h"

// The pieces that no hero wears, by slot, counted from 1. Slots without such pieces have no entry.
using FreePieces = std::map<int, std::vector<int64_t>>;
FreePieces freePieces();

// Returns the free piece that improves a slot the most, or 0. Pieces are compared at the slot's own level, because a
// high level is worth more with a better piece.
int64_t betterPiece(ColumnSlot at, const FreePieces& free);

// Returns the free pieces that would improve the slots, by column and slot. A replaced piece may move to a later
// column. Empty if nothing can be improved.
std::vector<Outfitting> buildAutoEquipPlan();

int64_t experienceIn(const Stones& stones);
// Returns stones that give the wanted experience, the smallest first; nothing if the player has too few.
std::optional<Stones> planStones(int64_t experience);

struct DecomposeFilter {
    std::set<int> qua, star;  // the chosen qualities and stars; an empty set allows all, two empty sets select nothing
};
std::set<int64_t> selectDecomposeByFilter(const DecomposeFilter& filter);
Stones yieldOf(const std::set<int64_t>& pieces);
