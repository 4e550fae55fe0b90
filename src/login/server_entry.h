// A game server as the lists of the version check name it.
#pragma once

#include "host/value.h"

struct ServerEntry {
    bool isNew = false;
    int64_t status = 1;  // 1 smooth, 2 crowded, 3 closed for maintenance
    int64_t uuid = 0;
    std::string name, host, port;
    int64_t zone = 0;  // the number before its name
};

// Reads the text form of a list. None for a text that isn't one.
std::optional<std::vector<ServerEntry>> readServerList(const Value& text);
