// Sets up the older bag and equipment screens at the start.

void loadOlderItems() {}
