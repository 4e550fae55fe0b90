// The record of a player's name, portrait and registration.
#pragma once

#include "net/record.h"

struct PlayerBaseRecord {
    int64_t accountId = 0;
    std::string playerName;
    int64_t sex = 0, faceImage = 0, renameFlag = 0, serverUUID = 0, vipLevel = 0, loginTime = 0, lastLogoutTime = 0,
            lastLoginTime = 0, registTime = 0, totalOnlineTime = 0, bFirstLogin = 0, osType = 0;

    static constexpr UnitName UNIT{SYS_PLAYER, "mPlayerBase", "playerBase"};
    static void registerKeys(Keys<PlayerBaseRecord>& keys);
};
