// Writes to the device that failed, kept until the game can report them.
#pragma once

struct FlushError {
    int type = 0;  // the system's error number
    std::string from;
};

void noteFlushError(int type, const std::string& from);
// Those since the last call.
std::vector<FlushError> GetFlushError();
