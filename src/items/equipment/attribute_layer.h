// The window of a worn piece of equipment: its stats, and the refining of its random stats.
#pragma once

#include "items/equipment/column_looks.h"

// Opens the window. For an empty slot, opens the choice of a piece instead.
void showAttributeLayer(ColumnSlot at);
void refreshAttributeLayer(ColumnSlot at);  // changes an open window to another slot

// Returns the button that leads to strengthening.
std::optional<EquipmentAnchor> getEquipLevelupMenuPoint();
