// A worn piece with all that it gives, and the refining of its random stats.
#pragma once

#include "items/equipment/column_looks.h"

// For an empty slot the choice of a piece opens instead.
void showAttributeLayer(ColumnSlot at);
void refreshAttributeLayer(ColumnSlot at);  // an open one turns to that slot

// The button that leads to strengthening.
std::optional<EquipmentAnchor> getEquipLevelupMenuPoint();
