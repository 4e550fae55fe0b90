// A game server in the lists of the version check.
#pragma once

#include "host/value.h"

struct ServerEntry {
    bool isNew = false;
    int64_t status = 1;  // the server's state: 1 smooth, 2 crowded, 3 closed for maintenance
    int64_t uuid = 0;
    std::string name, host, port;
    int64_t zone = 0;  // the number in front of the server's name
};

// Reads a list of servers from JSON text; none if the text is invalid.
std::optional<std::vector<ServerEntry>> readServerList(const Value& text);
