// Strengthening a slot. Stones that are tapped count at once on the screen, and go to the server together: when the
// player turns to another slot, asks for a level at one go, or closes the window.
#pragma once

#include "items/equipment/column_looks.h"

// For an empty slot the choice of a piece opens instead.
void showSlotStrengthenLayer(ColumnSlot at);
void refreshStrengthenLayer(ColumnSlot at);  // an open one turns to that slot

// Of the stones that were tapped for the slot and that its record doesn't hold yet.
int64_t queuedExperience(ColumnSlot at);

// The smallest stone, of which a tap spends one at once; the second slot.
std::optional<EquipmentAnchor> getStrengthenMenuPoint();
std::optional<EquipmentAnchor> getSecondItemMenuPoint();
