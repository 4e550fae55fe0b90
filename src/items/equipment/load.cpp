// Registers the equipment's screens at startup, and the handlers for the server's answers about equipment.
#include "items/equipment/equipment_screen.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"

void loadEquipment() {
    loadItemMgr();
    loadItemGroupMgr();
    loadEquipmentLayer();
}
