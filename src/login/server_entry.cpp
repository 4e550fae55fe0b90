#include "login/server_entry.h"

std::optional<std::vector<ServerEntry>> readServerList(const Value& given) {
    const Value list = Value::parse(text(given), nullptr, false);
    if (!list.is_array()) return {};
    std::vector<ServerEntry> servers;
    for (const Value& entry : list) {
        ServerEntry server{flag(field(entry, "isNew")),
                           integer(field(entry, "status"), 1),
                           integer(field(entry, "uuid")),
                           text(at(entry, 2)),
                           text(at(entry, 3)),
                           text(at(entry, 4)),
                           integer(at(entry, 5))};
        const bool port = !server.port.empty() && server.port.size() <= 5 &&
                          server.port.find_first_not_of("0123456789") == std::string::npos;
        // The chosen server's name and host are stored in the settings, which the game reads at each start.
        const bool isShort = server.name.size() <= 100 && server.host.size() <= 255;
        if (server.uuid == 0 || server.host.empty() || !port || !isShort) return {};
        servers.push_back(server);
    }
    return servers;
}
