// Failed attempts to write files. They are kept until the game can report them to the server.
#pragma once

struct FlushError {
    int type = 0;  // the system's error number
    std::string from;
};

void noteFlushError(int type, const std::string& from);
// Returns the failed attempts to write files since the last call.
std::vector<FlushError> GetFlushError();
