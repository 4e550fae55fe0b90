// The choice of a piece for a slot.
#pragma once

#include "items/equipment/column_looks.h"

void showEquipeList(ColumnSlot at);

// The button that puts on the first piece of the open list.
std::optional<EquipmentAnchor> getChangeEquipmentMenuPoint();
