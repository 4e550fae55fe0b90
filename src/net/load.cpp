// Sets up the player object and registers the servers' messages at startup.
#include "net/messages.h"
#include "net/player.h"

void loadNet() {
    loadPlayer();
    loadMessageList();
}
