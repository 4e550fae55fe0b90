#include "host/desktop.h"

#include <SDL2/SDL.h>

#include "engine/fault.h"
#include "host/process.h"

bool exitWanted = false;
bool onDesktop = false;

namespace {
std::string clipboard;  // the clipboard of a game without a desktop
}  // namespace

bool openPage(const std::string& address) {
    // Only web pages are opened, because a server's answer must not be able to start programs or open local files.
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        reportFault("page", "not a web address: " + address);
        return false;
    }
    return !onDesktop || startProgram({"xdg-open", address});
}

void copyText(const std::string& text) {
    clipboard = text;
    if (onDesktop) SDL_SetClipboardText(text.c_str());
}

std::string pasteText() {
    if (!onDesktop) return clipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void ExitApp() { exitWanted = true; }
