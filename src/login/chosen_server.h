// The list of game servers, and the server that the player has chosen.
#pragma once

#include "login/server_entry.h"

inline std::vector<ServerEntry> ServerInfor, ServerInfor1;  // all servers, and the recommended ones
// The device's id for the chosen login method; what the device remembers of each server is stored under this id.
inline std::string G_DeviceID;
inline int64_t G_ServerID = 0;

struct ServerInfo {
    std::string name, host;
    int port = 0;
    int64_t uuid = 0;
    size_t index = 1;  // the server's place in the list
};
// Returns the chosen server. Before the player has chosen, that is the newest server; if the chosen one is no longer
// listed, it is the first.
ServerInfo GetCurrServerInfo();
