// Sets up the bag at the start.
#include "items/bag_screen.h"
#include "items/package_mgr.h"

void loadItems() {
    loadPackageMgr();
    loadBagLayer();
}
