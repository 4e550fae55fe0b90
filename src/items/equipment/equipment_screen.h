// The equipment tab of the main screen: the heroes' columns with their pieces, and the list of free pieces.
#pragma once

#include "items/equipment/column_looks.h"

NodePtr ItemLayer_init(const NodePtr& parent);
bool equipmentIsOpen();
void refreshEquipmentLayer();
// Opens the list of free pieces with the window that takes them apart, so that the player can make room.
void goToDecompose();
void showEquipmentColumns();  // shows the columns if the screen is open

// The first slot of the first column, for the guide; nothing while it can't be seen. A tap on it opens the choice of
// pieces if the slot is empty, else the piece's window.
std::optional<EquipmentAnchor> getEquipItemMenuPoint();
std::optional<EquipmentAnchor> getAutoEquipMenuPoint();

void loadEquipmentLayer();
