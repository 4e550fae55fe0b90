// Registers at startup how the server's refusals are shown: as a toast with a sound.
#include "engine/audio.h"
#include "net/replies.h"
#include "ui/toast.h"

void loadUi() {
    tellPlayer = [](const std::string& words) { playEffect("refusal"), showTip(words); };
}
