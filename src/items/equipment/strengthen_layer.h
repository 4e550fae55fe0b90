// The window that strengthens a slot. Tapped stones count on the screen at once. They are sent together when the player
// changes the slot, chooses a level directly, or closes the window.
#pragma once

#include "items/equipment/column_looks.h"

// Opens the window. For an empty slot, opens the choice of a piece instead.
void showSlotStrengthenLayer(ColumnSlot at);
void refreshStrengthenLayer(ColumnSlot at);  // changes an open window to another slot

// The experience of tapped stones that the slot's record doesn't include yet.
int64_t queuedExperience(ColumnSlot at);

// What the guide points at: the smallest stone, of which a tap uses one, and the second slot.
std::optional<EquipmentAnchor> getStrengthenMenuPoint();
std::optional<EquipmentAnchor> getSecondItemMenuPoint();
