#include "runtime/settings_files.h"

#include "host/data_folder.h"

namespace {
Settings settingsOfServer;  // the settings of the friend's server that was used last

// Returns the `serverPrefix()` with which a key begins; "" if the key doesn't belong to a friend's server.
std::string prefixOf(const std::string& key) {
    constexpr size_t FIRST_DASH = 8, LAST = 36;
    return key.size() > LAST && key[FIRST_DASH] == '-' && key[LAST] == '_' ? key.substr(0, LAST + 1) : "";
}

void loadServersFile(Settings& server, const std::string& prefix) {
    constexpr int64_t MOST_BYTES = 256 << 10;  // many times what months of play need
    server.load(dataPath("servers/" + prefix + ".json"), MOST_BYTES);
}
}  // namespace

Settings& settingsWith(const std::string& key) {
    const std::string prefix = prefixOf(key);
    if (prefix.empty()) return settings();
    static std::string loaded;
    if (const std::string wanted = dataFolder() + prefix; wanted != loaded) {
        constexpr int64_t MOST_MEGABYTES = 64;  // of all servers
        settingsOfServer.flush();
        deleteIfLarge("servers", MOST_MEGABYTES);
        loadServersFile(settingsOfServer, prefix);
        loaded = wanted;
    }
    return settingsOfServer;
}

void flushSettings() {
    settings().flush();
    settingsOfServer.flush();
}

void moveServersSettings() {
    Settings server;
    std::string loaded;
    std::vector<std::string> moved;
    for (const std::string& key : settings().keys()) {
        const std::string prefix = prefixOf(key);
        if (prefix.empty()) continue;
        if (prefix != loaded) {
            if (!server.flush()) return;
            loadServersFile(server, prefix);
            loaded = prefix;
        }
        server.set(key, settings().get(key));
        moved.push_back(key);
    }
    if (!server.flush()) return;
    for (const std::string& key : moved) settings().remove(key);
    settings().flush();
}
