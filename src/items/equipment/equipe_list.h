// The list from which players choose a piece for a slot.
#pragma once

#include "items/equipment/column_looks.h"

void showEquipeList(ColumnSlot at);

// Returns the button that puts on the first piece of the open list.
std::optional<EquipmentAnchor> getChangeEquipmentMenuPoint();
