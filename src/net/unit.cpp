#include "net/unit.h"

#include "net/local_db.h"
#include "net/player.h"

void NetAbstract::UpdateToFile() const {
    g_client.dirtyFlag.insert(ObjString);
    ++changes();
}

uint64_t& NetAbstract::changes() const {
    static std::map<SystemId, uint64_t> counters;
    return counters[ObjType];
}

void NetAbstract::send(const std::string& operation, Value arguments) const {
    // Leaves out null arguments at the end of an operation.
    while (!arguments.empty() && arguments.back().is_null()) arguments.erase(arguments.size() - 1);
    // The operation is sent as one value: system, operation, number of arguments, arguments.
    Packet stream;
    stream.write(ObjType, cGetMessageCode(operation), arguments.size());
    for (Value& argument : arguments) stream.write(std::move(argument));
    g_client.player->sendWorldDirect(stream);
}

std::string NetAbstract::CheckDB() const {
    const std::string table = "SYS_" + std::to_string(ObjType);
    if (LocalDB().Exec("CREATE TABLE IF NOT EXISTS " + table + " (ID INTEGER primary key, data BLOB);") != 0)
        logwarn("create table error sys:%d", ObjType);
    return table;
}

void NetAbstract::SaveTofile() const {
    g_client.dirtyFlag.erase(ObjString);
    const std::string table = CheckDB(), row = std::to_string(g_client.getAccountId());
    if (LocalDB().SaveLuaObj("INSERT OR REPLACE INTO " + table + " (ID, data) VALUES(" + row + ", ?);", stored()) != 0)
        logwarn("save data error sys:%d", ObjType);
}

bool NetAbstract::onLoaded() {
    const std::string table = CheckDB(), row = std::to_string(g_client.getAccountId());
    Value content;
    if (LocalDB().GetLuaObj("SELECT data FROM " + table + " WHERE ID = " + row + ";", content) != 0) {
        logwarn("%s load data error sys:%d", kind, ObjType);
        return false;
    }
    if (content.is_null()) logwarn("%s not error and no data %s", kind, ObjString);
    restore(content);
    return true;
}
