// The window of a worn piece of equipment: its stats, and the refining of its random stats.
#pragma once

#include "items/equipment/column_looks.h"

// Opens the window for the piece in a slot. If the slot is empty, opens the choice of a piece instead.
void showAttributeLayer(ColumnSlot at);
void refreshAttributeLayer(ColumnSlot at);  // shows another slot's piece in the open window

// Returns the window's button that leads to strengthening the slot, for the guide.
std::optional<EquipmentAnchor> getEquipLevelupMenuPoint();
