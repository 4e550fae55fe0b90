// Sets up the activities at the start.

void loadActivities() {}
