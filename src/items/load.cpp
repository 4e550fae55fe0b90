// Registers the bag at startup.
#include "items/bag_screen.h"
#include "items/package_mgr.h"

void loadItems() {
    loadPackageMgr();
    loadBagLayer();
}
