// Registers the equipment at startup.
#include "items/equipment/equipment_screen.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"

void loadEquipment() {
    loadItemMgr();
    loadItemGroupMgr();
    loadEquipmentLayer();
}
