// Prepares the network code at startup. Registers the messages between client and servers with their handlers, and
// begins to report this device's errors.
#include "net/messages.h"
#include "net/player.h"

void loadNet() {
    loadPlayer();
    loadMessageList();
}
