#include "net/unit.h"

#include "net/local_db.h"
#include "net/player.h"

void NetAbstract::UpdateToFile() const { g_client.dirtyFlag.insert(ObjString); }

void NetAbstract::send(const std::string& operation, Value arguments) const {
    // An operation travels as one value: system, operation, number of arguments, arguments.
    Packet stream;
    stream.write(ObjType, cGetMessageCode(operation), arguments.size());
    for (Value& argument : arguments) stream.write(std::move(argument));
    // Operations are not numbered, which `false` says.
    sendWorld("C_P_HandlePlayerInfoEventRequest", Packet().write(g_client.GetPlayerId(), false, stream.list()));
}

void NetAbstract::SaveTofile() const {
    g_client.dirtyFlag.erase(ObjString);
    std::string table = "SYS_" + std::to_string(ObjType), row = std::to_string(g_client.getAccountId());
    LocalDB().Exec("CREATE TABLE IF NOT EXISTS " + table + " (ID INTEGER primary key, data BLOB);");
    if (LocalDB().SaveLuaObj("INSERT OR REPLACE INTO " + table + " (ID, data) VALUES(" + row + ", ?);", stored()) != 0)
        logwarn("save data error sys:%d", ObjType);
}

bool NetAbstract::onLoaded() {
    std::string table = "SYS_" + std::to_string(ObjType), row = std::to_string(g_client.getAccountId());
    Value content;
    if (LocalDB().Exec("CREATE TABLE IF NOT EXISTS " + table + " (ID INTEGER primary key, data BLOB);") != 0 ||
        LocalDB().GetLuaObj("SELECT data FROM " + table + " WHERE ID = " + row + ";", content) != 0) {
        logwarn("load data error sys:%d", ObjType);
        return false;
    }
    restore(content);
    return true;
}
