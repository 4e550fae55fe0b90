// Sets up the older screens of friends, mail and chat at the start.

void loadOlderSocial() {}
