// Sets up what `net/` shows at the start.
#include "engine/audio.h"
#include "net/replies.h"
#include "ui/network_wait.h"
#include "ui/toast.h"

void loadUi() {
    loadNetworkWait();
    tellPlayer = [](const std::string& words) { playEffect("refusal"), showTip(words); };
}
