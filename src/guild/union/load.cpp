// Sets up the unions at the start.

void loadUnion() {}
