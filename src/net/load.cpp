// Sets up the player object and the messages that servers send at the start.
#include "net/messages.h"
#include "net/player.h"

void loadNet() {
    loadPlayer();
    loadMessageList();
}
