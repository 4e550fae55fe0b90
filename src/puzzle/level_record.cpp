#include "puzzle/level_record.h"

#include "login/chosen_server.h"
#include "modes/campaign/map_mgr.h"
#include "net/player.h"
#include "runtime/game_clock.h"
#include "runtime/local_data.h"
#include "runtime/shown_id.h"

namespace puzzle {

static std::string fileName() { return serverPrefix() + "LevelRecord.d"; }

void levelInfoWriteIntoFile(Value level) {
    level["curTime"] = gameTime();
    level["playerId"] = g_client.GetPlayerId();
    level["serverId"] = GetCurrServerInfo().uuid;
    Lua_WriteData(fileName(), level);
}

void uploadLevelRecord() {
    Value level = Lua_ReadData(fileName());
    if (integer(field(level, "playerId")) != g_client.GetPlayerId() ||
        integer(field(level, "serverId")) != GetCurrServerInfo().uuid)
        return;
    level.erase("playerId");
    level.erase("serverId");
    GetMapMgr().sendServer("upload", level);
}

void forgetLevelRecord() { removeLocalData(fileName()); }

}  // namespace puzzle
