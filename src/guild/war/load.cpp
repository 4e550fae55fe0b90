// Sets up the country war at the start.

void loadWar() {}
