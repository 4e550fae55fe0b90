// Newer versions of the game's files: found and fetched by the launcher, or while the player plays.
#pragma once

// Asks how much there is to fetch at an address.
void Function_CheckUpdate(const std::string& address);
void Function_CheckUpdateResp(int64_t size);  // -1: the check failed
// Fetches what the last check found.
void ChooseToDownloadFile();

// What the updater says of an update while the game runs: up to 2 it is silent, above that the player decides, 5 is
// forced, from 10 on a new app is needed.
inline int g_currNetVersion = 0;
