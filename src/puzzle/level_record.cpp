#include "puzzle/level_record.h"

#include "login/login_scene.h"
#include "modes/campaign/map_mgr.h"
#include "net/player.h"
#include "runtime/game_clock.h"
#include "runtime/local_data.h"

namespace puzzle {

static const char* const FILE_NAME = "LevelRecord.d";
static int64_t sentBy = 0;  // the player whose record is under way

void levelInfoWriteIntoFile(Value level) {
    level["curTime"] = gameTime();
    level["playerId"] = g_client.GetPlayerId();
    level["serverId"] = GetCurrServerInfo().uuid;
    Lua_WriteData(FILE_NAME, level);
}

void uploadLevelRecord() {
    sentBy = 0;
    Value level = Lua_ReadData(FILE_NAME);
    if (integer(field(level, "playerId")) != g_client.GetPlayerId() ||
        integer(field(level, "serverId")) != GetCurrServerInfo().uuid)
        return;
    level.erase("playerId");
    level.erase("serverId");
    sentBy = g_client.GetPlayerId();
    GetMapMgr().sendServer("upload", level);
}

void levelRecordAnswered(int64_t error) {
    if (std::exchange(sentBy, 0) == g_client.GetPlayerId() && error == 0) removeLocalData(FILE_NAME);
}

}  // namespace puzzle
