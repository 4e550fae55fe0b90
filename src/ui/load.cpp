// Sets up at the start how a refusal is shown.
#include "engine/audio.h"
#include "net/replies.h"
#include "ui/toast.h"

void loadUi() {
    tellPlayer = [](const std::string& words) { playEffect("refusal"), showTip(words); };
}
