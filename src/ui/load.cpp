// Sets up the window stack and the wait for the server at the start.
#include "ui/network_wait.h"
#include "ui/window_stack.h"

void loadUi() {
    loadWindowStack();
    loadNetworkWait();
}
