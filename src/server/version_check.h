// What the version check answers: the server itself as the only one, and whatever a test or an operator adds to it.
#pragma once

#include "host/value.h"

class Server;

constexpr const char* VERSION_CHECK_PATH = "/p/newcorvanth/versioncheck";

// `changes` replace fields of the usual answer, null takes one out: {"audit": 3, "strMaintaining": "…"} is maintenance,
// {"versionWarn": 5} asks for a new app, "notice" holds a notice, "serverList" other servers, "tip" an update tip.
void publishVersionCheck(Server& server, const Value& changes = Value::object());

// A stand-in for the game's page in a store.
void publishStorePage(Server& server);

struct PublishedUpdate {
    std::string version;                       // "1.1.0.0"
    std::map<std::string, std::string> files;  // contents by their path below assets/
    int state = 3;                             // for running clients: see `UpdateState`
    std::string announcement, releaseNotes;
};
// From now on the version check names it, and clients can fetch it.
void publishUpdate(Server& server, PublishedUpdate update);
