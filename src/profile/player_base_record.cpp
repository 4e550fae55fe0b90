#include "profile/player_base_record.h"

void PlayerBaseRecord::registerKeys(Keys<PlayerBaseRecord>& keys) {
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
