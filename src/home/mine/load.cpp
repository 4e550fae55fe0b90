// Sets up the gold mine and the treasure hunt at the start.

void loadMine() {}
