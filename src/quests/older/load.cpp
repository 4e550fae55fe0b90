// Sets up the older tasks and lessons at the start.

void loadOlderQuests() {}
