// The window that strengthens a slot. Tapped stones count on the screen at once. They are sent together when the player
// changes the slot, chooses a level directly, or closes the window.
#pragma once

#include "items/equipment/column_looks.h"

// Opens the window that strengthens a slot. If the slot is empty, opens the choice of a piece instead.
void showSlotStrengthenLayer(ColumnSlot at);
void refreshStrengthenLayer(ColumnSlot at);  // shows another slot in the open window

// The experience of tapped stones that the slot's record doesn't include yet.
int64_t queuedExperience(ColumnSlot at);

// The two things in the window that the guide points at: the smallest stone, of which a tap uses one, and the second
// slot.
std::optional<EquipmentAnchor> getStrengthenMenuPoint();
std::optional<EquipmentAnchor> getSecondItemMenuPoint();
