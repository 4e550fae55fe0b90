// What the version check answers: the server itself as the only one, and whatever a test or an operator adds to it.
#pragma once

#include "host/value.h"

class Server;

constexpr const char* VERSION_CHECK_PATH = "/p/newcorvanth/versioncheck";

// `changes` replace fields of the usual answer, null takes one out: {"audit": 3, "strMaintaining": "…"} is maintenance,
// {"versionWarn": 5} asks for a new app, "notice" holds a notice, "serverList" other servers, "tip" an update tip.
void publishVersionCheck(Server& server, const Value& changes = Value::object());
