// Newer versions of the game's files, as the launcher finds and fetches them.
#pragma once

// Asks how much there is to fetch at an address.
void Function_CheckUpdate(const std::string& address);
void Function_CheckUpdateResp(int64_t size);  // -1: the check failed
// Fetches what the last check found.
void ChooseToDownloadFile();

// For a step that the player can't get past: repeats it after a pause, and after every third failure asks him whether
// to go on trying or to leave the game.
void retryUpdate(std::function<void()> again);
