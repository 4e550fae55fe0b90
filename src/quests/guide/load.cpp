// Sets up the guide at the start.

void loadGuide() {}
