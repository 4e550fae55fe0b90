// Sets up the bag at the start.
#include "items/package_mgr.h"

void loadItems() { loadPackageMgr(); }
