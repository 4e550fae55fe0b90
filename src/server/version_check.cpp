#include "server/version_check.h"

#include "server/server.h"

void publishVersionCheck(Server& server, const Value& changes) {
    Value self{{"isNew", true},
               {"status", 1},
               {"uuid", 1},
               {"1", ""},
               {"2", "墨影"},
               {"3", server.address()},
               {"4", std::to_string(server.port())},
               {"5", 1}};
    // Lists travel as text, so that clients of other versions can pass over what they don't know.
    std::string servers = Value::array({self}).dump();
    Value answer{{"serverList", servers}, {"recommendServerList", servers}, {"newVersion", 0}, {"versionWarn", 0}};
    if (changes.is_object()) answer.merge_patch(changes);
    server.web.publish(VERSION_CHECK_PATH, answer.dump());
}
