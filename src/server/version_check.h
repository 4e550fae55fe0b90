// The version check, which clients ask before they log in. It lists this server as the only one. Tests and hosts can
// change the answer.
#pragma once

#include "host/value.h"

class Server;

constexpr const char* VERSION_CHECK_PATH = "/p/newcorvanth/versioncheck";

// Publishes the answer to the version check. `changes` replaces fields of the usual answer, and null removes a field:
// {"audit": 3, "strMaintaining": "…"} is maintenance, {"versionWarn": 5} asks for a new app, "notice" holds a notice,
// "serverList" other servers, "tip" an update tip.
void publishVersionCheck(Server& server, const Value& changes = Value::object());

// Publishes a page in place of the game's page in an app store.
void publishStorePage(Server& server);

struct PublishedUpdate {
    std::string version;                       // the update's version, such as "1.1.0.0"
    std::map<std::string, std::string> files;  // the files' contents by their paths below assets/
    int state = 3;                             // how running clients treat the update; see `UpdateState`
    std::string announcement, releaseNotes;
};
// Publishes an update. From then on the version check names it, and clients can download it.
void publishUpdate(Server& server, PublishedUpdate update);
