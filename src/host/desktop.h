// Small services of the desktop: opening web pages, the clipboard, leaving the game.
#pragma once

// Opens a web page (http or https) in the browser. A game without a window does nothing.
bool openPage(const std::string& address);
// Opens an app's page in the App Store.
inline bool open_App_Store(const std::string& id) { return openPage("https://apps.apple.com/app/id" + id); }

void copyText(const std::string& text);
std::string pasteText();

// Ends the game after the current frame.
void ExitApp();
extern bool exitWanted;

// True if the game runs in a desktop window. Otherwise the game opens no pages and starts no other programs.
extern bool onDesktop;
