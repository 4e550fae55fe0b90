// Sets up the equipment at the start.
#include "items/equipment/equipment_screen.h"
#include "items/equipment/item_group_mgr.h"
#include "items/equipment/item_mgr.h"

void loadEquipment() {
    loadItemMgr();
    loadItemGroupMgr();
    loadEquipmentLayer();
}
