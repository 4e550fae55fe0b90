// Asks the version-check service whether this client may start, and takes over the servers and notices that it names.
#pragma once

#include "host/value.h"

extern std::string versionService;      // "http://host:port"
inline Value versionAnswer;             // of this start; the loader applies it once the stored configuration is there
inline std::string NEW_SERVER_VERSION;  // the newest version of the game's files, packed

void checkVersion();
// The service's answer; null when there was none.
void LuaDownloadVerionInfoResp(const Value& answer);
