#include "login/chosen_server.h"

#include "runtime/user_default.h"

ServerInfo GetCurrServerInfo() {
    if (ServerInfor.empty()) return {};
    const bool chosen = !LuaUserDefault.getStringForKey("ServerName").empty();
    const int64_t uuid = chosen ? LuaUserDefault.getIntegerForKey("serverID1") : ServerInfor.back().uuid;
    auto entry = std::ranges::find(ServerInfor, uuid, &ServerEntry::uuid);
    if (entry == ServerInfor.end()) entry = ServerInfor.begin();
    G_ServerID = entry->uuid;
    return {entry->name, entry->host, std::atoi(entry->port.c_str()), entry->uuid,
            size_t(entry - ServerInfor.begin()) + 1};
}
