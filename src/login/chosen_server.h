// The game servers, and the one that the player has chosen.
#pragma once

#include "login/server_entry.h"

inline std::vector<ServerEntry> ServerInfor, ServerInfor1;  // all servers, and the recommended ones
inline std::string G_DeviceID;  // of the present choice: what the device remembers of each server stands under it
inline int64_t G_ServerID = 0;

struct ServerInfo {
    std::string name, host;
    int port = 0;
    int64_t uuid = 0;
    size_t index = 1;  // its place in the list
};
// The chosen server: the newest one before a choice, the first one if the chosen one is no longer listed.
ServerInfo GetCurrServerInfo();
