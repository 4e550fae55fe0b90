#include "puzzle/level_record.h"

#include "login/chosen_server.h"
#include "modes/campaign/map_mgr.h"
#include "net/player.h"
#include "runtime/game_clock.h"
#include "runtime/local_data.h"
#include "runtime/shown_id.h"

namespace puzzle {

static const char* const FILE_NAME = "LevelRecord.d";

void levelInfoWriteIntoFile(Value level) {
    level["curTime"] = gameTime();
    level["playerId"] = g_client.GetPlayerId();
    level["serverId"] = GetCurrServerInfo().uuid;
    level["world"] = idIsShownTo();
    Lua_WriteData(FILE_NAME, level);
}

void uploadLevelRecord() {
    Value level = Lua_ReadData(FILE_NAME);
    if (integer(field(level, "playerId")) != g_client.GetPlayerId() ||
        integer(field(level, "serverId")) != GetCurrServerInfo().uuid || text(field(level, "world")) != idIsShownTo())
        return;
    for (const char* place : {"playerId", "serverId", "world"}) level.erase(place);
    GetMapMgr().sendServer("upload", level);
}

void forgetLevelRecord() { removeLocalData(FILE_NAME); }

}  // namespace puzzle
