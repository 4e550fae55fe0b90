// Asks the version service whether this version of the game may start. The answer also contains the lists of servers
// and the notices.
#pragma once

#include "host/value.h"
#include "net/connection.h"

inline bool worldIsOurs = true;   // true if the player plays in their own world, not on a server chosen with `--server`
inline bool savesPuzzle = false;  // true if the data folder is for the match-3 mode
// The version service's answer at this start; it is applied after the stored configuration.
inline Value versionAnswer;
inline std::string NEW_SERVER_VERSION;  // the newest version of the game's files, as a number
inline std::string UpDateUrl;           // the address of updates and release notes

inline bool playsElsewhere = false;  // true if the player plays on a friend's server

// Asks the version service. `answer` is null if the request failed.
void askVersionService(const std::function<void(const Value& answer)>& answered);
// checkVersion asks the version service for the launcher, and LuaDownloadVerionInfoResp handles the answer.
void checkVersion();
void LuaDownloadVerionInfoResp(const Value& answer);
// True if a friend's server runs another game mode than this data folder is for. The server may have changed it, or
// wasn't reachable when the game chose the folder. The next start chooses the right folder.
bool playsOtherMode(const Value& answer);
// Returns the address of the update that an answer offers; "" if it isn't newer than this device's files.
std::string updateAddressIn(const Value& answer);

// Opens the game's page in the device's app store. A desktop has no store, and opens a page of the version service.
void openStorePage();
