// Sets up the older shops and chests at the start.

void loadOlderShops() {}
