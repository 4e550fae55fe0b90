// Small services of the device's desktop: pages, clipboard, leaving the game.
#pragma once

// Opens a web page (http or https) in the browser. A game without a window leaves it closed.
bool openPage(const std::string& address);
// The page of an app in the store of iOS.
inline bool open_App_Store(const std::string& id) { return openPage("https://apps.apple.com/app/id" + id); }

void copyText(const std::string& text);
std::string pasteText();

// Ends the game after the running frame.
void ExitApp();
extern bool exitWanted;

// Set by the game: whether there is a person at a desktop. Without one nothing leaves the process.
extern bool onDesktop;
