// The player's own settings during the login. `LuaUserDefault` has the device's settings until the game is entered.
#pragma once

#include "net/player.h"
#include "runtime/user_default.h"

inline UserDefault playersOwn() {
    UserDefault own;
    own.resetPath(g_client.GetPlayerId());
    return own;
}
