// Who the player is: name, portrait, registration.
#pragma once

#include "net/record.h"

struct PlayerBaseRecord {
    int64_t accountId = 0;
    std::string playerName;
    int64_t sex = 0, faceImage = 0, renameFlag = 0, serverUUID = 0, vipLevel = 0, loginTime = 0, lastLogoutTime = 0,
            lastLoginTime = 0, registTime = 0, totalOnlineTime = 0, bFirstLogin = 0, osType = 0;

    static constexpr UnitName UNIT{SYS_PLAYER, "mPlayerBase", "playerBase"};
    static void registerKeys(Keys<PlayerBaseRecord>& keys) {
        keys.registerKey("accountId", &PlayerBaseRecord::accountId);
        keys.registerKey("playerName", &PlayerBaseRecord::playerName);
        keys.registerKey("sex", &PlayerBaseRecord::sex);
        keys.registerKey("faceImage", &PlayerBaseRecord::faceImage);
        keys.registerKey("renameFlag", &PlayerBaseRecord::renameFlag);
        keys.registerKey("serverUUID", &PlayerBaseRecord::serverUUID);
        keys.registerKey("vipLevel", &PlayerBaseRecord::vipLevel);
        keys.registerKey("loginTime", &PlayerBaseRecord::loginTime);
        keys.registerKey("lastLogoutTime", &PlayerBaseRecord::lastLogoutTime);
        keys.registerKey("lastLoginTime", &PlayerBaseRecord::lastLoginTime);
        keys.registerKey("registTime", &PlayerBaseRecord::registTime);
        keys.registerKey("totalOnlineTime", &PlayerBaseRecord::totalOnlineTime);
        keys.registerKey("bFirstLogin", &PlayerBaseRecord::bFirstLogin);
        keys.registerKey("osType", &PlayerBaseRecord::osType);
    }
};
