// Sets up the arenas and rankings at the start.

void loadArena() {}
