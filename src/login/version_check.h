// Asks the version-check service whether this client may start, and takes over the servers and notices that it names.
#pragma once

#include "host/value.h"
#include "net/connection.h"

inline bool worldIsOurs = true;         // it lies in this player's own folder, and no other server keeps it
inline bool savesPuzzle = false;        // its folder is the match-3 mode's
inline Value versionAnswer;             // of this start; the loader applies it once the stored configuration is there
inline std::string NEW_SERVER_VERSION;  // the newest version of the game's files, packed
inline std::string UpDateUrl;           // where updates and release notes stand

inline bool playsElsewhere = false;  // on a server outside, not in the own world

// The answer is null when there was none.
void askVersionService(const std::function<void(const Value& answer)>& answered);
// The launcher's question, and what it does with the answer.
void checkVersion();
void LuaDownloadVerionInfoResp(const Value& answer);
// Whether a friend's server plays the other mode than this folder's: it couldn't be asked when the game chose the
// folder, or has changed since. The next start finds the right one.
bool playsOtherMode(const Value& answer);
// Of the files that an answer names, if they are newer than this device's; else "".
std::string updateAddressIn(const Value& answer);

// The game's page in the device's store. A desktop has no store: it shows the page of the version service.
void openStorePage();
