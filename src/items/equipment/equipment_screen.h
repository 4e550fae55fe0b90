// The equipment tab of the main screen: the columns with what they wear, and the bag of free pieces.
#pragma once

#include "items/equipment/column_looks.h"

NodePtr ItemLayer_init(const NodePtr& parent);
bool equipmentIsOpen();
void refreshEquipmentLayer();
// The way to make room: the tab of free pieces, with the window that takes them apart.
void goToDecompose();
void showEquipmentColumns();  // its first tab, where it is open

// What the guide points at; none while it isn't shown. The first slot of the first column opens the choice of pieces
// while it is empty, else its attributes.
std::optional<EquipmentAnchor> getEquipItemMenuPoint();
std::optional<EquipmentAnchor> getAutoEquipMenuPoint();

void loadEquipmentLayer();
