// Registers the bag's screens at startup, and the handlers for the server's answers about items.
#include "items/bag_screen.h"
#include "items/package_mgr.h"

void loadItems() {
    loadPackageMgr();
    loadBagLayer();
}
