// Sets up the window stack, and what `net/` shows, at the start.
#include "net/replies.h"
#include "ui/network_wait.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

void loadUi() {
    loadWindowStack();
    loadNetworkWait();
    tellPlayer = [](const std::string& words) { showTip(words); };
}
