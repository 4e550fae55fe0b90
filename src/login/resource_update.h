// Finds and downloads updates of the game's files for the launcher.
#pragma once

// Checks how much there is to download from an address.
void Function_CheckUpdate(const std::string& address);
void Function_CheckUpdateResp(int64_t size);  // handles the result of the check for updates; -1 if it has failed
// Downloads the files that the last check for updates found.
void ChooseToDownloadFile();

// Repeats a step that is needed to start the game, after a pause. After every third failure, asks the player whether to
// continue or to leave the game.
void retryUpdate(std::function<void()> again);
